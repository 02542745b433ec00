#include <gtest/gtest.h>

#include "engine/engine.h"
#include "engine/scene/component.h"
#include "engine/scene/node.h"
#include "engine/scene/node_life.h"
#include "engine/scene/scenes.h"

namespace engine {
namespace {

std::string* log = nullptr;

class Probe final : public Component {
 public:
  void OnCreate() override { Write("create"); }
  void OnEnable() override { Write("enable"); }
  void OnStart() override { Write("start"); }
  void OnUpdate() override {
    Write("update");
    if (node().Name() == "mayfly") {
      Node& parent = *node().Parent();
      node().Destroy();
      Write("left " + std::to_string(parent.Children().size()));
    }
  }
  void OnDisable() override { Write("disable"); }
  void OnDestroy() override { Write("destroy"); }

 private:
  void Write(const std::string& what) { *log += node().Name() + " " + what + "; "; }
};

class NodeTest : public testing::Test {
 protected:
  void SetUp() override { log = &_log; }
  std::string Take() { return std::exchange(_log, {}); }
  Engine _engine{{.dataFolder = testing::TempDir()}};
  Node& _root = _engine.GetScenes().PersistentRoot();
  std::string _log;
};

TEST_F(NodeTest, BirthAndDeath) {
  Node& family = _root.AddChild("family");
  family.SetActive(false);
  family.Add<Probe>();
  family.AddChild("mayfly").Add<Probe>();
  EXPECT_EQ(Take(), "");
  family.SetActive(true);
  EXPECT_EQ(Take(), "family create; mayfly create; family enable; mayfly enable; ");
  base::Ref<Node> mayfly = family.Find("mayfly");
  _engine.Frame();
  EXPECT_EQ(Take(),
            "family start; mayfly start; family update; mayfly update; mayfly disable; mayfly destroy; "
            "mayfly left 0; ");
  EXPECT_FALSE(mayfly);
  family.Destroy();
  EXPECT_EQ(Take(), "family disable; family destroy; ");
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
  child.SetParent(&_root, KeepPlace::World);
  EXPECT_NEAR(child.WorldPosition().x, -150, 1e-3);
  EXPECT_NEAR(child.WorldScale().x, -2, 1e-5);
}

}  // namespace
}  // namespace engine
