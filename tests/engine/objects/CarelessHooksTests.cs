/*
 * Puts the hooks to a random test. Hooks, routines and the test itself call World.Meddle, which
 * does one random thing to one random object and so may raise further hooks in the middle of the
 * first. Each Careless counts what it hears and reports to World.Wrong whatever comes out of turn.
 * After each frame the test adds those whose counts do not fit their state. The seed fixes the
 * random choices, and the failure message names it.
 */
using System.Collections;

namespace Corvane.Engine.Tests;

/// <summary>
/// Hooks and routines that switch, move, make and destroy anything at any moment. Everybody still hears of all that concerns him, once.
/// </summary>
public sealed class CarelessHooksTests
{
    private sealed class World(int seed)
    {
        /// <summary>
        /// Destroyed objects stay in the list, so they are meddled with as well.
        /// </summary>
        private readonly List<SceneObject> _objects = [];
        private readonly Random _random = new(seed);
        private int _depth;

        public readonly List<Careless> All = [];
        public readonly List<string> Wrong = [];

        public void Make(SceneObject? parent)
        {
            var thing = new SceneObject($"{_objects.Count}", parent);
            _objects.Add(thing);
            thing.Add(new Careless { In = this });
        }

        private SceneObject Any() => _objects[_random.Next(_objects.Count)];

        public void Meddle(int chance = 1)
        {
            // Nested calls end at four levels, or one hook could set off another without end. A
            // chance of 1 always acts, because Next(1) is 0; a chance of 4 acts once in four
            // times.
            if (_depth > 3 || _random.Next(chance) > 0)
                return;
            _depth++;
            var one = Any();
            switch (_random.Next(9))
            {
                case 0:
                    one.SetActive(false);
                    break;
                case 1:
                    one.SetActive(true);
                    break;
                case 2:
                    one.Destroy();
                    break;
                case 3:
                    // The new parent may be the object itself or one of its descendants; the test
                    // lets the complaint about that pass.
                    one.SetParent(_random.Next(3) == 0 ? null : Any());
                    break;
                case 4:
                    one.Get<Careless>()?.Enabled ^= true;
                    break;
                case 5:
                    one.Get<Careless>()?.Destroy();
                    break;
                case 6:
                    one.Add(new Careless { In = this });
                    break;
                case 7:
                    Make(one);
                    break;
                case 8:
                    one.Get<Careless>()?.StartRoutine(Run(one));
                    break;
            }
            _depth--;
        }

        private IEnumerator Run(SceneObject host)
        {
            try
            {
                for (var i = 0; i < 4; i++)
                {
                    // Meddling may have switched the host off since the last step, and then the
                    // routine must not be resumed.
                    if (!host.ActiveInHierarchy)
                        Wrong.Add("a routine runs on");
                    Meddle(3);
                    yield return null;
                }
            }
            finally
            {
                Meddle();
            }
        }
    }

    private sealed class Careless : SceneComponent
    {
        private int _created;
        private int _enabled;
        private int _started;
        private int _updated;
        private int _disabled;
        private int _destroyed;
        public required World In;

        /// <summary>
        /// Enabled twice and disabled once leaves 1, which is right only for somebody active. The
        /// destroyed are judged in OnDestroy instead.
        /// </summary>
        public bool IsToldAll => IsDestroyed || _enabled - _disabled == (IsActiveAndEnabled ? 1 : 0);

        protected override void OnCreate() => Hear(++_created == 1);

        protected override void OnEnable() => Hear(_created == 1 && ++_enabled == _disabled + 1);

        protected override void OnStart() => Hear(++_started == 1 && IsActiveAndEnabled);

        /// <summary>
        /// The old frame number is read before the new one is stored, so a second update in the
        /// same frame compares equal and is reported.
        /// </summary>
        protected override void OnUpdate() => Hear(_started == 1 && IsActiveAndEnabled && _updated != (_updated = Time.Frame));

        protected override void OnDisable() => Hear(++_disabled == _enabled);

        protected override void OnDestroy() => Hear(++_destroyed == 1 && _disabled == _enabled);

        private void Hear(bool isRight, [System.Runtime.CompilerServices.CallerMemberName] string hook = "")
        {
            // Components that were never created stay out of the list, since they are owed no
            // hooks.
            if (_created == 1 && hook == nameof(OnCreate))
                In.All.Add(this);
            if (!isRight)
                In.Wrong.Add($"{hook} of {this}");
            // Comes last, so that nested hooks find the counters and the verdict of this one
            // already settled.
            In.Meddle(4);
        }
    }

    [Fact]
    public void EverybodyHearsOfAllThatConcernsHim()
    {
        for (var seed = 0; seed < 400; seed++)
        {
            using var stage = new Stage();
            var world = new World(seed);
            for (var i = 0; i < 8; i++)
                world.Make(i < 4 ? null : Scenes.Active.Roots.FirstOrDefault());
            for (var frame = 0; frame < 20; frame++)
            {
                world.Meddle();
                stage.Frame();
                world.Wrong.AddRange(from one in world.All where !one.IsToldAll select $"{one} was not told");
                Assert.True(world.Wrong.Count == 0, $"seed {seed}, frame {frame}: {string.Join(", ", world.Wrong)}");
            }
            // Only the refusal to hang an object below itself may be logged.
            Assert.DoesNotContain(stage.Errors, error => !error.Contains("below itself"));
        }
    }
}
