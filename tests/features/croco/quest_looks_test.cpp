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
  StartAndOpenQuest();
  Tap("back");
  AddWins(2);
  Tap("banner_croco", 0);
  WaitForScreen(ScreenIds::Event);
  Wait(0.4);
  EXPECT_THAT(GetCrocodileStates(), ElementsAre(Active, Inactive, Inactive));
  TryCommand("tap play");
  WaitUntil("the jump", [] { return !Data().ProgressDiff.HasProgressToShowOnScreen; });
  const std::size_t remainingChicks = Data().ProgressActual.EnemiesAlive.size() + 1;
  EXPECT_EQ(CountChicks(), remainingChicks + 3);
  Wait(1.5);
  EXPECT_EQ(CountChicks(), remainingChicks);
  EXPECT_THAT(GetCrocodileStates(), ElementsAre(Done, Active, Inactive));
  EXPECT_TRUE(PlaceOf("crocodile_2").Contains(PlaceOf("flock/me").Center()));
  EXPECT_EQ(Screen(), ScreenIds::Event) << "the button is disabled until the jump has ended";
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
  EXPECT_EQ(getPivot().x, ChangedPivot);
  Tap("back", 1);
  EXPECT_EQ(getPivot().x, LoadedPivot);
}

TEST_F(QuestScene, LayoutsCanPlayClipsAndApplyVariants) {
  Start();
  engine::Node& piece = engine::CreateLayoutFromText(Engine(), R"(<node name="piece">
    <CrocoQuestEngineEventsInvoker>
      <event key="a"> <call setter="#piece" variant="wide"/> <call pictures="#piece"/> </event>
    </CrocoQuestEngineEventsInvoker>
    <CrocoQuestRectTransformSetter> <variant key="wide" setsSize="true" size="9 1" position="5 5"/> </CrocoQuestRectTransformSetter>
    <CrocoQuestAnimationRunner> <clip name="up"> <track node="#piece" moves="y" to="4" time="0.1"/> </clip> </CrocoQuestAnimationRunner>
    <Image/> <PictureSequence> <picture value="icons/star"/> </PictureSequence>
  </node>)",
                                                     "piece", &Engine().GetScenes().PersistentRoot());
  auto& events = *piece.Get<CrocoQuestEngineEventsInvoker>();
  events.InvokeEventByIndex(0);
  EXPECT_FALSE(events.InvokeEventByKey("missing key"));

  auto& animations = *piece.Get<CrocoQuestAnimationRunner>();
  animations.Play();
  Wait(0.2);
  animations.PlayAnimationClip(
      {.Name = "right", .Tracks = {{.Node = piece, .Property = AnimatedProperty::X, .TargetValue = 7}}});
  Wait(0.2);
  EXPECT_EQ(piece.Position(), (base::Vec2{7, 4}));
  EXPECT_EQ(piece.Size(), (base::Vec2{9, 1})) << "from the variant";
  EXPECT_EQ(piece.Get<engine::Image>()->PictureName(), "icons/star");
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
  GetTo("st_win");
  Wait(3);
  saveScreenshot("widget");
  Tap("croco_open", 0);
  WaitForJump();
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
  WaitForJump();
  Wait(1);
  saveScreenshot("chest");
  WaitForScreen(ScreenIds::FinishWin);
  Wait(1);
  saveScreenshot("award");
}
INSTANTIATE_TEST_SUITE_P(Players, QuestLooks, testing::ValuesIn(test::Players));

}  // namespace
}  // namespace croco
