#include "tests/support/scenario.h"

#include "core/services/project_context.h"
#include "engine/content/assets.h"
#include "engine/draw/picture.h"
#include "engine/engine.h"
#include "features/cross_promo/rules/cross_promo_controller.h"
#include "tests/support/players.h"

namespace cross_promo {
namespace {

using core::ProjectContext;
using testing::ElementsAre;
using testing::HasSubstr;
using Trigger = CrossPromoController::TriggerType;

const std::string Popup = "cross_promo_bramble";

class CrossPromoScenario : public test::ScenarioTest {
 protected:
  void StartWith(const std::string& values) {
    setup.overlay = R"({"values": {"cross_promo_bramble_enabled": 1)" + values + "}}";
    setup.features = {{"cross_promo"}};
    Start();
  }
  CrossPromoController& Promo() { return ProjectContext::Get<CrossPromoController>(); }
  // Starts a level and leaves it. Returns the screen that is open three seconds later.
  std::string LeaveALevel() {
    NewGame();
    Tap("header/back", 3);
    return Screen();
  }
};

TEST(CrossPromoData, IsStoredFieldByField) {
  const auto bytes = *serialization::Serialize(CrossPromoData{"42", 3, true, 1, false, true});
  EXPECT_EQ(bytes[1], 31);
  EXPECT_THAT(base::Bytes(bytes.begin() + 33, bytes.end()),
              ElementsAre(1, 2, 0, '4', '2', 3, 0, 0, 0, 1, 1, 0, 0, 0, 0, 1));
}

TEST_F(CrossPromoScenario, ComesOnTheMenuAfterALevelOnceAWeek) {
  StartWith("");
  Wait(1);
  EXPECT_EQ(Screen(), "start");
  EXPECT_EQ(LeaveALevel(), Popup);
  TakeEvents();
  Do("tap play");
  Do("tap play");
  Wait(1);
  EXPECT_EQ(TakeEvents("cross_promo_accept").size(), 1u);
  EXPECT_THAT(Engine().GetDevice().OpenedAddresses(), ElementsAre(HasSubstr("bramble")));
  KillAndStart(7 * test::Day - test::Hour);
  EXPECT_EQ(LeaveALevel(), "start");
  KillAndStart(test::Hour);
  EXPECT_EQ(LeaveALevel(), Popup);
}

TEST_F(CrossPromoScenario, WithoutAnIntervalItStillStaysClosedAndTheBackKeyCannotTakeTheMenu) {
  StartWith(R"(, "cross_promo_bramble_seconds": 0)");
  EXPECT_EQ(LeaveALevel(), Popup);
  Do("tap play");
  Back(2);
  EXPECT_THAT(Stack(), ElementsAre("start"));
}

TEST_F(CrossPromoScenario, ComesOnTheThirdWinAloneAndOnTheFirstSeasonalKillerWin) {
  StartWith(R"(, "cross_promo_bramble_seconds": 0)");
  Promo().SaveLevelsWin(Trigger::LevelsWin, 1);
  for (const std::string expected : {"st_win", "cross_promo_bramble", "st_win"}) {
    NewGame();
    Win();
    Wait(6);
    EXPECT_EQ(Screen(), expected);
  }
  EXPECT_FALSE(Promo().NeedCrossPromoShowWin(Trigger::BrambleWin));
  Promo().SaveLevelsWin(Trigger::BrambleWin, 1);
  EXPECT_TRUE(Promo().NeedCrossPromoShowWin(Trigger::BrambleWin));
  Promo().SaveLevelsWinShown(Trigger::BrambleWin);
  EXPECT_FALSE(Promo().NeedCrossPromoShowWin(Trigger::BrambleWin));
}

TEST_F(CrossPromoScenario, ValuesThatMakeNoSenseSwitchItOnAndADateThatIsNoneMeansNever) {
  StartWith(R"(, "cross_promo_bramble_seconds": -1)");
  EXPECT_THAT(TakeEvents("game_handled_exception").at(0).ToText(), HasSubstr("internal_promo"));
  auto& data = ProjectContext::Get<CrossPromoDataSerializationController>();
  for (const auto& [lastShow, isDue] : {std::pair<std::string, bool>{"soon", true},
                                        {"9223372036854775807", true},
                                        {"-9223372036854775807", true},
                                        {std::to_string(Now().AddDays(-6).Ticks()), false},
                                        {std::to_string(Now().AddDays(30).Ticks()), false}}) {
    data.Edit().LastShow = lastShow;
    EXPECT_EQ(Promo().NeedCrossPromoShowMain("dc_win_screen"), isDue) << lastShow;
  }
}

TEST_F(CrossPromoScenario, TakesOverTheOlderPreferencesOnlyWhileThereIsNoFile) {
  StartWith("");
  auto& store = ProjectContext::Get<core::IDataProvider>();
  for (const int wins : {2, 7}) {
    store.SetValue("cross_promo_levels_win", wins);
    store.SetValue("cross_promo_bramble_win_done", true);
    EXPECT_EQ(CrossPromoDataSerializationController(Folder() / "older.dat", store).Get(),
              (CrossPromoData{"", 2, false, 0, true, true}));
  }
}

TEST_F(CrossPromoScenario, ItsPictureIsGivenBackByTheNextMenu) {
  StartWith("");
  ASSERT_EQ(LeaveALevel(), Popup);
  // Mark the picture by changing its pivot. The mark is gone if the picture was unloaded and loaded again. A
  // `Ref` can't be used, because it would keep the picture loaded.
  const auto pivot = [this]() -> base::Vec2& {
    return Engine().GetAssets().Find<engine::Picture>("cross_promo/bramble")->pivot;
  };
  pivot().x = 0;
  Wait(0.1);
  EXPECT_EQ(pivot().x, 0);
  EXPECT_EQ(LeaveALevel(), "start");
  EXPECT_EQ(pivot().x, 0.5f);
}

class CrossPromoPages : public CrossPromoScenario, public testing::WithParamInterface<test::Player> {};

TEST_P(CrossPromoPages, HaveAllTheirTextsAndPictures) {
  setup.player = &GetParam();
  StartWith("");
  EXPECT_EQ(LeaveALevel(), Popup);
  SaveScreenshot("promo_" + GetParam().name);
}
INSTANTIATE_TEST_SUITE_P(Players, CrossPromoPages, testing::ValuesIn(test::Players));

}  // namespace
}  // namespace cross_promo
