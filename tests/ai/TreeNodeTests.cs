using FumbleStar;
using Parallel = FumbleStar.Parallel;

namespace Tests;

/// <summary>In which order the nodes of a behaviour tree run, and when they abort each other.</summary>
public class TreeNodeTests
{
    private readonly Scripted above = new(), below = new(), test = new(isTest: true);

    [Fact]
    public void A_higher_child_of_a_selector_aborts_the_running_one_when_its_condition_holds()
    {
        var tree = new Selector(new Sequence(test, above), below);
        test.Next = TaskResult.Failure;
        below.Next = TaskResult.Running;
        Assert.Equal(TaskResult.Running, tree.Tick());
        Assert.Equal(TaskResult.Running, tree.Tick());
        Assert.Equal((1, 2), (below.Starts, below.Ticks));

        test.Next = TaskResult.Success;
        Assert.Equal(TaskResult.Success, tree.Tick());
        Assert.Equal((1, 2), (above.Ticks, below.Ticks));
        Assert.Equal(TaskResult.Inactive, below.Result);

        test.Next = TaskResult.Failure;
        tree.Tick();
        Assert.Equal(2, below.Starts);
    }

    [Fact]
    public void A_failed_random_check_is_not_repeated_while_a_lower_node_runs()
    {
        var die = new Scripted(isDie: true) { Next = TaskResult.Failure };
        var tree = new Selector(new Sequence(test, die), below);
        below.Next = TaskResult.Running;
        tree.Tick();
        die.Next = TaskResult.Success;
        Assert.Equal(TaskResult.Running, tree.Tick());
        Assert.Equal(1, die.Ticks);

        below.Next = TaskResult.Success;
        tree.Tick();
        tree.Tick();
        Assert.Equal((2, TaskResult.Success), (die.Ticks, tree.Result));
    }

    [Fact]
    public void A_branch_that_ended_by_its_condition_takes_over_again_when_it_holds()
    {
        var die = new Scripted(isDie: true) { Next = TaskResult.Failure };
        var tree = new Selector(new Sequence(test, new Repeat(die, Repeat.ForEver)), below);
        below.Next = TaskResult.Running;
        tree.Tick();
        test.Next = TaskResult.Failure;
        tree.Tick();
        test.Next = TaskResult.Success;
        tree.Tick();
        Assert.Equal((2, TaskResult.Inactive), (die.Ticks, below.Result));
    }

    [Fact]
    public void A_sequence_resumes_its_running_child_while_its_conditions_hold()
    {
        var tree = new Sequence(test, above, below);
        below.Next = TaskResult.Running;
        tree.Tick();
        tree.Tick();
        Assert.Equal((2, 1, 2), (test.Ticks, above.Ticks, below.Ticks));

        test.Next = TaskResult.Failure;
        Assert.Equal(TaskResult.Failure, tree.Tick());
        Assert.Equal((2, TaskResult.Inactive), (below.Ticks, below.Result));
    }

    [Fact]
    public void A_parallel_node_succeeds_with_its_last_child_and_fails_with_the_first_failure()
    {
        var tree = new Parallel(above, below);
        below.Next = TaskResult.Running;
        Assert.Equal(TaskResult.Running, tree.Tick());
        Assert.Equal(TaskResult.Running, tree.Tick());
        Assert.Equal((1, 2), (above.Ticks, below.Ticks));
        below.Next = TaskResult.Success;
        Assert.Equal(TaskResult.Success, tree.Tick());

        above.Next = TaskResult.Running;
        below.Next = TaskResult.Failure;
        Assert.Equal(TaskResult.Failure, tree.Tick());
        Assert.Equal(TaskResult.Inactive, above.Result);
    }

    [Theory]
    [InlineData(TaskResult.Success, TaskResult.Failure, TaskResult.Success, TaskResult.Failure)]
    [InlineData(TaskResult.Failure, TaskResult.Success, TaskResult.Success, TaskResult.Failure)]
    [InlineData(TaskResult.Running, TaskResult.Running, TaskResult.Running, TaskResult.Running)]
    public void Decorators_invert_or_force_the_result_of_their_child(
        TaskResult result, TaskResult inverted, TaskResult succeeding, TaskResult failing)
    {
        below.Next = result;
        Assert.Equal(inverted, new Inverter(below).Tick());
        Assert.Equal(succeeding, new ForcedResult(below, TaskResult.Success).Tick());
        Assert.Equal(failing, new ForcedResult(below, TaskResult.Failure).Tick());
    }

    [Fact]
    public void A_repeat_node_restarts_its_child_after_any_result()
    {
        var tree = new Repeat(below, 3);
        below.Next = TaskResult.Failure;
        Assert.Equal([TaskResult.Running, TaskResult.Running, TaskResult.Success], [tree.Tick(), tree.Tick(), tree.Tick()]);
        Assert.Equal(3, below.Starts);
    }

    private sealed class Scripted(bool isTest = false, bool isDie = false) : BehaviorTask
    {
        public TaskResult Next = TaskResult.Success;
        public int Starts, Ticks;

        protected override bool IsTest => isTest;
        protected override bool FailureLasts => isDie;
        protected override void OnStart() => Starts++;

        protected override TaskResult OnTick()
        {
            Ticks++;
            return Next;
        }
    }
}
