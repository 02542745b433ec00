#include "engine/draw/image.h"
#include "engine/draw/picture.h"
#include "engine/engine.h"
#include "engine/scene/scenes.h"
#include "features/croco/screens/scene/players.h"
#include "tests/features/croco/quest_scenario.h"
#include "tests/support/players.h"
#include "ui/packs/pack.h"

namespace croco {
namespace {

using testing::ElementsAre;

class QuestScene : public QuestScenario {
 protected:
  // Opens the quest screen after two wins. The flock of chicks starts to jump a moment later.
  void OpenQuestWithPendingJump() {
    StartAndOpenQuest();
    Tap("back");
    AddWins(2);
    Tap("banner_croco", 0);
    WaitForScreen(ScreenIds::Event);
    Wait(0.4);
  }
  engine::Node& GetScene() {
    return *Engine().GetScenes().FindFirst<CrocoQuestEventScreenPlayers>()->node().Parent();
  }
  std::size_t CountChicks() { return GetScene().GetAllInChildren<CrocoQuestEventScreenPlayer>().size(); }
  // Returns the states of the crocodiles from bottom to top.
  std::vector<CrocoQuestScreenCrocodileState> GetCrocodileStates() {
    std::vector<CrocoQuestScreenCrocodileState> states;
    for (const auto* crocodile : GetScene().GetAllInChildren<CrocoQuestEventScreenCrocodile>())
      states.push_back(crocodile->GetState());
    std::ranges::reverse(states);
    return states;
  }
};

TEST_F(QuestScene, ThreeChicksFallAndTheOthersJumpToTheNextCrocodile) {
  using enum CrocoQuestScreenCrocodileState;
  OpenQuestWithPendingJump();
  EXPECT_THAT(GetCrocodileStates(), ElementsAre(Active, Inactive, Inactive));
  WaitUntil("the jump", HasFlockJumped);
  const std::size_t remainingBots = Data().ProgressActual.EnemiesAlive.size();
  const std::size_t remainingChicks = remainingBots + 1;
  EXPECT_EQ(CountChicks(), remainingChicks + 3);
  Wait(1.5);
  EXPECT_EQ(CountChicks(), remainingChicks);
  EXPECT_THAT(GetCrocodileStates(), ElementsAre(Done, Active, Inactive));
  EXPECT_TRUE(PlaceOf("crocodile_2").Contains(PlaceOf("flock/me").Center()));
}

TEST_F(QuestScene, TheHeaderNeverCoversTheTreasure) {
  StartAndOpenQuest();
  const auto reopen = [&] {
    Tap("back", 1);
    Tap("banner_croco", 3);
  };
  for (int wins = 0; wins < GetLevelCount(); ++wins) {
    if (wins > 0) {
      AddWins(1);
      reopen();  // shows the jump
      reopen();  // scrolls to the new position
    }
    const std::string treasure = Sees("chest/box/closed") ? "chest/box/closed" : "horizon/treasure";
    EXPECT_GE(PlaceOf(treasure).y, PlaceOf("panel").Max().y) << wins << " wins";
  }
}

TEST_F(QuestScene, ThePlayButtonIsDisabledUntilTheJumpHasEnded) {
  OpenQuestWithPendingJump();
  const std::string ignoredTap = "tap play";
  TryCommand(ignoredTap);
  WaitUntil("the jump", HasFlockJumped);
  Wait(1.5);
  EXPECT_EQ(Screen(), ScreenIds::Event);
}

TEST_F(QuestScene, ClosingTheScreenUnloadsItsPictures) {
  StartAndOpenQuest();
  // Mark the picture by changing its pivot. The mark is gone if the picture was unloaded and loaded again. A
  // `Ref` can't be used, because it would keep the picture loaded.
  const std::string name =
      Quest()->Assets().Find(events::EventPackageType::Resources)->NameOf("finish-centre");
  const auto getPivot = [&]() -> base::Vec2& {
    return Engine().GetAssets().Find<engine::Picture>(name)->pivot;
  };
  constexpr float ChangedPivot = 0, LoadedPivot = 0.5f;
  getPivot().x = ChangedPivot;
  Wait(2);
  EXPECT_EQ(getPivot().x, ChangedPivot) << "the picture must stay loaded while it is shown";
  Tap("back", 1);
  EXPECT_EQ(getPivot().x, LoadedPivot);
}

TEST_F(QuestScene, LayoutsCanApplyVariantsAndShowPictures) {
  Start();
  const std::string layout = R"(<node name="piece">
    <CrocoQuestEngineEventsInvoker>
      <event key="widen"> <call setter="#piece" variant="wide"/> <call pictures="#piece"/> </event>
    </CrocoQuestEngineEventsInvoker>
    <CrocoQuestRectTransformSetter> <variant key="wide" setsSize="true" size="9 1"/> </CrocoQuestRectTransformSetter>
    <Image/> <PictureSequence> <picture value="icons/star"/> </PictureSequence>
  </node>)";
  engine::Node& piece =
      engine::CreateLayoutFromText(Engine(), layout, "piece", &Engine().GetScenes().PersistentRoot());
  auto& events = *piece.Get<CrocoQuestEngineEventsInvoker>();
  EXPECT_FALSE(events.InvokeEventByKey("missing key"));
  events.InvokeEventByIndex(0);
  Wait(0.4);
  EXPECT_EQ(piece.Size(), (base::Vec2{9, 1}));
  EXPECT_EQ(piece.Get<engine::Image>()->PictureName(), "icons/star");
}

TEST_F(QuestScene, LayoutsCanPlayClips) {
  Start();
  const std::string layout = R"(<node name="piece">
    <CrocoQuestAnimationRunner>
      <clip name="up"> <track node="#piece" moves="y" to="4" time="0.1"/> </clip>
    </CrocoQuestAnimationRunner>
  </node>)";
  engine::Node& piece =
      engine::CreateLayoutFromText(Engine(), layout, "piece", &Engine().GetScenes().PersistentRoot());
  auto& animations = *piece.Get<CrocoQuestAnimationRunner>();
  animations.Play();
  Wait(0.2);
  animations.PlayAnimationClip(
      {.Name = "right", .Tracks = {{.Node = piece, .Property = AnimatedProperty::X, .TargetValue = 7}}});
  Wait(0.2);
  EXPECT_EQ(piece.Position(), (base::Vec2{7, 4}));
}

class QuestLooks : public QuestScenario, public testing::WithParamInterface<test::Player> {};

TEST_P(QuestLooks, SavesScreenshotsOfAllScreens) {
  const auto saveScreenshot = [&](const char* screen) { SaveScreenshot(GetParam().name + "-" + screen); };
  setup.player = &GetParam();
  Start();
  WaitForScreen(IntroductionScreen);
  Wait(1);
  saveScreenshot("introduction");
  Tap("play", 2);
  saveScreenshot("tutorial");
  GetTo(ScreenIds::Event);
  saveScreenshot("start");
  AddWins(2);
  Tap("play");
  WaitFor("croco_message/bubble");
  Wait(0.5);
  saveScreenshot("message");
  Win();
  GetTo(WinScreen);
  Wait(3);
  saveScreenshot("widget");
  Tap(WinScreenWidget, 0);
  WaitForFlockToJump();
  saveScreenshot("jump");
  StartLevel();
  MakeThreeMistakes();
  saveScreenshot("offer");
  KillAndStart();
  ToMenu();
  saveScreenshot("waiting");
  Tap("banner_croco", 1);
  saveScreenshot("pause");
  Do("clock 900");
  Tap("ok");
  saveScreenshot("banner");
  Do("open croco_debug");
  Tap("go_all", 0);
  WaitForFlockToJump();
  Wait(1);
  saveScreenshot("chest");
  WaitForScreen(ScreenIds::FinishWin);
  Wait(1);
  saveScreenshot("award");
}
INSTANTIATE_TEST_SUITE_P(Players, QuestLooks, testing::ValuesIn(test::Players));

}  // namespace
}  // namespace croco
