/*
 * Checks the order in which components receive their lifecycle hooks. A Probe appends its node's
 * name and the hook to a string that it reaches through a global pointer, which the fixture points
 * at its own member before a test adds nodes. `TakeLog` empties that string, so an expectation
 * covers just what happened since the previous call. The last test leaves the hooks aside and
 * checks sizes, positions and scales.
 */
#include "engine/scene/component.h"
#include "engine/scene/node_lifecycle.h"
#include "tests/support/game_test.h"

namespace engine {
namespace {

std::string* hookLog = nullptr;

// Logs each call of a component hook, such as `OnCreate`. A test can also attach an action to one hook.
class Probe final : public Component {
 public:
  void OnCreate() override { LogHook("create"); }
  void OnEnable() override { LogHook("enable"); }
  void OnStart() override { LogHook("start"); }
  void OnUpdate() override { LogHook("update"); }
  void OnDisable() override { LogHook("disable"); }
  void OnDestroy() override { LogHook("destroy"); }
  void OnParentChanged() override { LogHook("moved"); }
  void RunDuring(std::string hook, std::function<void()> action) {
    _hook = std::move(hook);
    _action = std::move(action);
  }

 private:
  // The entry is written before the action runs, so hooks that the action triggers appear after
  // it, and an action that throws still leaves its entry.
  void LogHook(const std::string& hook) {
    *hookLog += node().Name() + " " + hook + "; ";
    // Before `RunDuring` is called, `_hook` equals none of the hook names, so the empty `_action`
    // isn't called.
    if (hook == _hook) _action();
  }
  std::string _hook;
  std::function<void()> _action;
};

class NodeTest : public test::GameTest {
 protected:
  NodeTest() { hookLog = &_hookLog; }
  std::string TakeLog() { return std::exchange(_hookLog, {}); }
  Probe& AddProbe(Node& parent, std::string name) { return parent.AddChild(std::move(name)).Add<Probe>(); }
  std::string _hookLog;
};

// An inactive node "family" with the children "first" and "second". Each of them has a Probe.
class FamilyTest : public NodeTest {
 protected:
  // The family is inactive before the first Probe is added, so no hook runs until a test activates
  // it.
  FamilyTest() {
    _family.SetActive(false);
    _family.Add<Probe>();
    _first = AddProbe(_family, "first");
    AddProbe(_family, "second");
  }

  Node& _family = _root.AddChild("family");
  Ref<Probe> _first;
};

TEST_F(FamilyTest, AllComponentsAreCreatedBeforeTheFirstOneIsEnabled) {
  EXPECT_EQ(TakeLog(), "");
  _family.SetActive(true);
  EXPECT_EQ(TakeLog(),
            "family create; first create; second create; family enable; first enable; second enable; ");
}

TEST_F(FamilyTest, ANodeCanBeDestroyedDuringAnUpdate) {
  _family.SetActive(true);
  TakeLog();
  const Ref<Node> node = _first->node();
  std::size_t remainingChildren = 0;
  _first->RunDuring("update", [&] {
    // This takes effect at once: the node's disable and destroy hooks run, and it leaves the list
    // of children, before "second" is updated.
    node->Destroy();
    remainingChildren = _family.Children().size();
  });
  RunFrames(1);
  EXPECT_EQ(TakeLog(),
            "family start; first start; second start; family update; first update; first disable; "
            "first destroy; second update; ");
  EXPECT_EQ(remainingChildren, 1u);
  EXPECT_FALSE(node || _first);
  AddProbe(_family, "new");
  EXPECT_FALSE(node || _first) << "even if the new node has the same address in memory";
}

TEST_F(FamilyTest, ANodeCanLeaveAnInactiveParent) {
  _family.SetActive(true);
  RunFrames(1);
  TakeLog();
  _family.SetActive(false);
  EXPECT_EQ(TakeLog(), "family disable; first disable; second disable; ");
  Node& movedChild = *_family.Find("second");
  // "second" was created and started earlier, so under the active root it is just enabled again.
  // It no longer belongs to the family, so destroying the family doesn't affect it.
  movedChild.SetParent(&_root);
  EXPECT_EQ(TakeLog(), "second enable; second moved; ");
  _family.Destroy();
  EXPECT_EQ(TakeLog(), "family destroy; first destroy; ");
  RunFrames(1);
  EXPECT_EQ(TakeLog(), "second update; ");
}

TEST_F(NodeTest, HooksCanAddAndDestroyNodes) {
  // A component that is added inside a hook is created and enabled immediately, but started and updated after
  // the components that already existed.
  Node& family = _root.AddChild("family");
  family.SetActive(false);
  Probe& parent = family.Add<Probe>();
  Probe& first = AddProbe(family, "first");
  AddProbe(family, "second");
  // The family already counts as active here, so "made" is enabled at once, even before the
  // family's own Probe.
  parent.RunDuring("create", [&] { AddProbe(family, "made"); });
  // "second" is destroyed before its own turn, so it logs nothing, not even "destroy".
  first.RunDuring("create", [&] { family.Find("second")->Destroy(); });
  family.SetActive(true);
  EXPECT_EQ(TakeLog(),
            "family create; made create; made enable; first create; family enable; first enable; ");
  RunFrames(1);
  EXPECT_EQ(TakeLog(), "family start; first start; made start; family update; first update; made update; ");
}

TEST_F(NodeTest, ADisabledComponentIsStartedAfterItIsEnabled) {
  Probe& probe = AddProbe(_root, "late");
  probe.SetEnabled(false);
  TakeLog();
  // Frames that pass while the component is disabled don't use up its start, which follows in the
  // first frame after it is enabled.
  RunFrames(2);
  EXPECT_EQ(TakeLog(), "");
  probe.SetEnabled(true);
  EXPECT_EQ(TakeLog(), "late enable; ");
  RunFrames(1);
  EXPECT_EQ(TakeLog(), "late start; late update; ");
}

TEST_F(NodeTest, AnErrorInAHookDoesNotStopTheOtherHooks) {
  Node& family = _root.AddChild("family");
  family.SetActive(false);
  family.Add<Probe>().RunDuring("create", [] { throw std::runtime_error("ill"); });
  AddProbe(family, "child");
  _log.Expect("Probe.OnCreate () (at persistent/family:0): runtime_error: ill");
  family.SetActive(true);
  family.Destroy();
  EXPECT_EQ(TakeLog(),
            "family create; child create; family enable; child enable; family disable; child disable; "
            "family destroy; child destroy; ");
}

TEST_F(NodeTest, SizeAndPositionDependOnTheParent) {
  Node& parent = _root.AddChild("parent");
  parent.SetSize({200, 100});
  parent.SetScale({-2, 2});
  Node& child = parent.AddChild("child");
  child.SetAnchors({{0, 0}, {1, 1}});
  child.SetSizeDelta({-20, -10});
  EXPECT_EQ(child.Size(), (Vec2{200 - 20, 100 - 10}));
  const float inset = 10, width = 30;
  child.SetInsetFromEdge(Edge::Right, inset, width);
  EXPECT_EQ(child.Size(), (Vec2{width, 90}));
  // The parent's right edge is 100 from its centre. Minus the inset of 10 and half the width, 15,
  // that leaves 75, which the parent's scale of -2 turns into a world x of -150.
  const float centreInParent = 200 / 2 - inset - width / 2;
  EXPECT_EQ(child.WorldPosition(), (Vec2{-2 * centreInParent, 0}));
  child.SetParent(&_root, KeepTransform::World);
  EXPECT_NEAR(child.WorldPosition().x, -2 * centreInParent, 1e-3);
  EXPECT_NEAR(child.WorldScale().x, -2, 1e-5);
}

}  // namespace
}  // namespace engine
