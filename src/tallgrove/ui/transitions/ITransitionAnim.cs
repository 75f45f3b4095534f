using System.Collections;

namespace Tallgrove.UI;

/// <summary>How a view comes and goes. A component in its layout.</summary>
public interface ITransitionAnim
{
    IEnumerator Co_Appear();
    IEnumerator Co_Disappear();
    void AppearWithSkip();
    void DisappearWithSkip();
}
