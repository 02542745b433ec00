#include "engine/scene/component.h"
#include "engine/scene/node_lifecycle.h"
#include "tests/support/game_test.h"

namespace engine {
namespace {

std::string* said = nullptr;

// Logs each call of a component hook, such as `OnCreate`. A test can also attach an action to one hook.
class Probe final : public Component {
 public:
  void OnCreate() override { Say("create"); }
  void OnEnable() override { Say("enable"); }
  void OnStart() override { Say("start"); }
  void OnUpdate() override { Say("update"); }
  void OnDisable() override { Say("disable"); }
  void OnDestroy() override { Say("destroy"); }
  void OnParentChanged() override { Say("moved"); }
  void Do(std::string hook, std::function<void()> action) {
    _hook = std::move(hook);
    _action = std::move(action);
  }

 private:
  void Say(const std::string& hook) {
    *said += node().Name() + " " + hook + "; ";
    if (hook == _hook) _action();
  }
  std::string _hook;
  std::function<void()> _action;
};

class NodeTest : public test::GameTest {
 protected:
  NodeTest() { said = &_said; }
  std::string Take() { return std::exchange(_said, {}); }
  Probe& AddProbe(Node& parent, std::string name) { return parent.AddChild(std::move(name)).Add<Probe>(); }
  std::string _said;
};

TEST_F(NodeTest, BirthAndDeath) {
  Node& family = _root.AddChild("family");
  family.SetActive(false);
  family.Add<Probe>();
  Probe& mayfly = AddProbe(family, "mayfly");
  AddProbe(family, "twin");
  EXPECT_EQ(Take(), "");
  family.SetActive(true);
  EXPECT_EQ(Take(), "family create; mayfly create; twin create; family enable; mayfly enable; twin enable; ");

  std::size_t left = 0;
  std::string path;
  mayfly.Do("update", [&] {
    mayfly.node().Destroy();
    left = family.Children().size();
  });
  const Ref<Node> node = mayfly.node();
  const Ref<Probe> probe = mayfly;
  RunFrames(1);
  EXPECT_EQ(Take(),
            "family start; mayfly start; twin start; family update; mayfly update; mayfly disable; "
            "mayfly destroy; twin update; ");
  EXPECT_EQ(left, 1u);
  EXPECT_FALSE(node || probe);
  AddProbe(family, "heir");  // may get the same address in memory
  EXPECT_FALSE(node || probe);
  Take();

  family.SetActive(false);
  EXPECT_EQ(Take(), "family disable; twin disable; heir disable; ");
  family.Find("twin")->SetParent(&_root);
  EXPECT_EQ(Take(), "twin enable; twin moved; ");
  family.Destroy();
  EXPECT_EQ(Take(), "family destroy; heir destroy; ");
  RunFrames(1);
  EXPECT_EQ(Take(), "twin update; ");
}

TEST_F(NodeTest, HooksMayChangeTheTreeAroundThem) {
  // A component that is added inside a hook is created and enabled immediately, but started and updated after
  // the components that already existed.
  Node& family = _root.AddChild("family");
  family.SetActive(false);
  Probe& parent = family.Add<Probe>();
  Probe& first = AddProbe(family, "first");
  AddProbe(family, "second");
  parent.Do("create", [&] { AddProbe(family, "made"); });
  first.Do("create", [&] { family.Find("second")->Destroy(); });
  family.SetActive(true);
  EXPECT_EQ(Take(), "family create; made create; made enable; first create; family enable; first enable; ");
  RunFrames(1);
  EXPECT_EQ(Take(), "family start; first start; made start; family update; first update; made update; ");
}

TEST_F(NodeTest, DisabledComponentsWaitForTheirStart) {
  Probe& probe = AddProbe(_root, "late");
  probe.SetEnabled(false);
  Take();
  RunFrames(2);
  EXPECT_EQ(Take(), "");
  probe.SetEnabled(true);
  probe.StartNow();
  EXPECT_EQ(Take(), "late enable; late start; ");
  RunFrames(1);
  EXPECT_EQ(Take(), "late update; ");
}

TEST_F(NodeTest, AFailingHookLeavesATreeThatCanBeDestroyed) {
  Node& family = _root.AddChild("family");
  family.SetActive(false);
  family.Add<Probe>().Do("create", [] { throw std::runtime_error("ill"); });
  AddProbe(family, "child");
  _log.Expect("Probe.OnCreate () (at persistent/family:0): runtime_error: ill");
  family.SetActive(true);
  family.Destroy();
  EXPECT_EQ(Take(),
            "family create; child create; family enable; child enable; family disable; child disable; "
            "family destroy; child destroy; ");
}

TEST_F(NodeTest, PlaceFollowsFromTheParent) {
  Node& parent = _root.AddChild("parent");
  parent.SetSize({200, 100});
  parent.SetScale({-2, 2});
  Node& child = parent.AddChild("child");
  child.SetAnchors({{0, 0}, {1, 1}});
  child.SetSizeDelta({-20, -10});
  EXPECT_EQ(child.Size(), (Vec2{180, 90}));
  child.SetInsetFromEdge(Edge::Right, 10, 30);
  EXPECT_EQ(child.Size(), (Vec2{30, 90}));
  EXPECT_EQ(child.WorldPosition(), (Vec2{-150, 0}));
  child.SetParent(&_root, KeepTransform::World);
  EXPECT_NEAR(child.WorldPosition().x, -150, 1e-3);
  EXPECT_NEAR(child.WorldScale().x, -2, 1e-5);
}

}  // namespace
}  // namespace engine
