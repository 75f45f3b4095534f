/*
 * Builds friends from a common prefab and finds a body for each. Generate copies the prefab,
 * places it, loads its data and then starts it. TryLoadModel serves both AllyUnit and
 * GenerateModel, and turns to the default model when the friend's own fails to load.
 */
using System.Diagnostics.CodeAnalysis;
using System.Numerics;

namespace Tallgrove.Combat;

/// <summary>Brings friends into the field.</summary>
public static class AllyUnitGenerator
{
    private const string PATH = "Ally/Raptor_Ally";

    private static readonly LogClassPrinter _logger = new("AllyUnitGenerator", "7568F6");

    /// <param name="rotation">In degrees.</param>
    public static AllyUnit? Generate(int allyID, Vector3 position, Vector3 rotation, Func<EStatType, float>? onGetStat)
    {
        if (!Assets.Load<AllyUnit>(PATH).Exists(out var template))
        {
            _logger.Error(nameof(Generate), $"AllyUnit 프리팹을 찾을 수 없습니다. Path : {PATH}");
            return null;
        }
        var unit = Templates.Copy(template);
        (unit.Object.Position, unit.Object.Turn) = (position, rotation);
        // Data and getter have to be in place before Init: OnTryInit takes its handlers from the
        // loaded model and works out the move speed with the getter. Without a getter the friend
        // uses its own move speed and gets no Ally bonuses.
        unit.LoadAllyData(allyID);
        if (onGetStat is not null)
            unit.RegistOnGetStat(onGetStat);
        unit.Init();
        unit.RefreshAttackSpeed();
        return unit;
    }

    /// <summary>The body alone.</summary>
    public static RaptorModel? GenerateModel(int allyID, SceneObject? parent) =>
        TryLoadModel(allyID, _logger, out var template, out _) ? Templates.Copy(template, parent) : null;

    /// <summary>A friend whose body cannot be had looks like everybody's friend.</summary>
    internal static bool TryLoadModel(int allyID, LogClassPrinter logger, [NotNullWhen(true)] out RaptorModel? template, out bool isDefault)
    {
        const string CALLER = "LoadModel";
        (template, isDefault) = (null, false);
        // Without a table entry there is no model at all; the default below is for a model that
        // fails to load.
        if (StaticsAlly.GetDef(allyID) is not { } def)
        {
            logger.Warning(CALLER, $"allyID({allyID})의 스태틱 데이터를 찾을 수 없습니다.");
            return false;
        }
        if (def.ModelPath == "")
        {
            logger.Warning(CALLER, $"allyID({allyID})의 모델 경로를 찾을 수 없습니다.");
            return false;
        }
        template = ResourceLoader.Load<RaptorModel>(def.ModelPath);
        if (template.Exists())
            return true;
        logger.Warning(CALLER, $"모델 로드 실패. 디폴트 모델 사용. Path : {def.ModelPath}, ID : {allyID}");
        (template, isDefault) = (AllyHelper.GetDefaultAllyModel(), true);
        if (!template.Exists())
            logger.Error(CALLER, "디폴트 모델도 로드할 수 없습니다.");
        // If not even the default loads, the result is false although isDefault is already true,
        // so callers should test the result first.
        return template.Exists();
    }
}
