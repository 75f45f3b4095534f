namespace Tallgrove.Game;

/// <summary>A place with its own tune. Its <see cref="Trigger"/> says who is heard walking in.</summary>
public sealed class BGMTrigger : BehaviourBase
{
    [Set]
    private EBGMType _bgmType = EBGMType.Unknown;

    protected override void OnTriggerEnter(Collider own, Collider other)
    {
        if (CharacterBase.Identify(other) is PlayableCharacter)
            BGMManager.Play(_bgmType);
    }
}
