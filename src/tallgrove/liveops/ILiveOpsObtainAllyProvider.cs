namespace Tallgrove.LiveOps;

/// <summary>An event in which a friend can be met.</summary>
public interface ILiveOpsObtainAllyProvider
{
    string ObtainAllyTitleLocaleKey { get; }
    string ObtainAllyDescLocaleKey { get; }
    bool CanGuideToObtainAlly(int allyID);
    bool TryOpenObtainAllyView(int allyID);
}
