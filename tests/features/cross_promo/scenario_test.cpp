#include "tests/support/scenario.h"

#include "base/text.h"
#include "core/services/project_context.h"
#include "engine/content/assets.h"
#include "engine/draw/picture.h"
#include "engine/engine.h"
#include "features/cross_promo/rules/cross_promo_controller.h"
#include "tests/serialization/stored_record.h"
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
  void StartWithPromo() {
    setup.overlay = R"({"values": {"cross_promo_bramble_enabled": 1}})";
    setup.features = {{"cross_promo"}};
    Start();
  }
  void StartWithInterval(int seconds) {
    setup.overlay = base::Format(
        R"({{"values": {{"cross_promo_bramble_enabled": 1, "cross_promo_bramble_seconds": {0}}}}})", seconds);
    setup.features = {{"cross_promo"}};
    Start();
  }
  CrossPromoController& GetController() { return ProjectContext::Get<CrossPromoController>(); }
  // Returns whether the popup may appear when the player returns to the menu. `lastShow` is the time when it
  // was last shown, in ticks.
  bool IsDue(const std::string& lastShow) {
    ProjectContext::Get<CrossPromoDataSerializationController>().Edit().LastShow = lastShow;
    return GetController().NeedCrossPromoShowMain("dc_win_screen");
  }
  // Starts a level and leaves it. Returns the screen that is open three seconds later.
  std::string LeaveLevel() {
    NewGame();
    Tap("header/back", 3);
    return Screen();
  }
};

TEST(CrossPromoData, HasAStableFileFormat) {
  const CrossPromoData data{.LastShow = "42",
                            .LevelsWin = 3,
                            .LevelsWinDone = true,
                            .BrambleWin = 1,
                            .BrambleWinDone = false,
                            .IsMigrated = true};
  const serialization::StoredRecord stored = serialization::StoreRecord(data);
  constexpr std::size_t PayloadTypePosition = 1;
  EXPECT_EQ(stored.header[PayloadTypePosition], 31);
  // clang-format off
  EXPECT_THAT(stored.content, ElementsAre(1,  2, 0, '4', '2',  3, 0, 0, 0,  1,  1, 0, 0, 0,  0,  1));
  // clang-format on
}

TEST_F(CrossPromoScenario, OpensInTheMenuAfterALevelOnceAWeek) {
  StartWithPromo();
  Wait(1);
  EXPECT_EQ(Screen(), "start");
  EXPECT_EQ(LeaveLevel(), Popup);
  TakeEvents();
  Do("tap play");
  Do("tap play");
  Wait(1);
  EXPECT_EQ(TakeEvents("cross_promo_accept").size(), 1u);
  EXPECT_THAT(Engine().GetDevice().OpenedAddresses(), ElementsAre(HasSubstr("bramble")));
  KillAndStart(7 * test::Day - test::Hour);
  EXPECT_EQ(LeaveLevel(), "start");
  KillAndStart(test::Hour);
  EXPECT_EQ(LeaveLevel(), Popup);
}

TEST_F(CrossPromoScenario, StaysClosedAfterATapAndTheBackKeyKeepsTheMenuOpen) {
  StartWithInterval(0);
  EXPECT_EQ(LeaveLevel(), Popup);
  Do("tap play");
  Back(2);
  EXPECT_THAT(Stack(), ElementsAre("start"));
}

TEST_F(CrossPromoScenario, OpensOnlyAfterTheThirdWin) {
  StartWithInterval(0);
  GetController().SaveLevelsWin(Trigger::LevelsWin, 1);
  const std::string afterSecondWin = "st_win", afterThirdWin = Popup, afterFourthWin = "st_win";
  for (const std::string& expectedScreen : {afterSecondWin, afterThirdWin, afterFourthWin}) {
    NewGame();
    Win();
    Wait(6);
    EXPECT_EQ(Screen(), expectedScreen);
  }
}

TEST_F(CrossPromoScenario, OpensOnceAfterTheFirstSeasonalKillerWin) {
  StartWithInterval(0);
  EXPECT_FALSE(GetController().NeedCrossPromoShowWin(Trigger::BrambleWin));
  GetController().SaveLevelsWin(Trigger::BrambleWin, 1);
  EXPECT_TRUE(GetController().NeedCrossPromoShowWin(Trigger::BrambleWin));
  GetController().SaveLevelsWinShown(Trigger::BrambleWin);
  EXPECT_FALSE(GetController().NeedCrossPromoShowWin(Trigger::BrambleWin));
}

TEST_F(CrossPromoScenario, IsDueIfItsLastDateIsInvalid) {
  StartWithPromo();
  for (const std::string invalidDate : {"not a date", "9223372036854775807", "-9223372036854775807"})
    EXPECT_TRUE(IsDue(invalidDate)) << invalidDate;
  const std::string nextMonth = std::to_string(Now().AddDays(30).Ticks());
  EXPECT_FALSE(IsDue(nextMonth));
}

TEST_F(CrossPromoScenario, OpensOnceAWeekIfItsIntervalIsInvalid) {
  StartWithInterval(-1);
  EXPECT_THAT(TakeEvents("game_handled_exception").at(0).ToText(), HasSubstr("internal_promo"));
  const std::string sixDaysAgo = std::to_string(Now().AddDays(-6).Ticks());
  EXPECT_FALSE(IsDue(sixDaysAgo));
  const std::string eightDaysAgo = std::to_string(Now().AddDays(-8).Ticks());
  EXPECT_TRUE(IsDue(eightDaysAgo));
}

TEST_F(CrossPromoScenario, ImportsOldPreferencesOnlyIfItsFileIsMissing) {
  StartWithPromo();
  auto& oldPreferences = ProjectContext::Get<core::IDataProvider>();
  const auto loadData = [&] {
    return CrossPromoDataSerializationController(Folder() / "imported.dat", oldPreferences).Get();
  };
  oldPreferences.SetValue("cross_promo_levels_win", 2);
  oldPreferences.SetValue("cross_promo_bramble_win_done", true);
  const CrossPromoData importedData{.LevelsWin = 2, .BrambleWinDone = true, .IsMigrated = true};
  EXPECT_EQ(loadData(), importedData);
  oldPreferences.SetValue("cross_promo_levels_win", 7);
  EXPECT_EQ(loadData(), importedData);
}

TEST_F(CrossPromoScenario, TheNextMenuUnloadsItsPicture) {
  StartWithPromo();
  ASSERT_EQ(LeaveLevel(), Popup);
  // Mark the picture by changing its pivot. The mark is gone if the picture was unloaded and loaded again. A
  // `Ref` can't be used, because it would keep the picture loaded.
  const auto getPivot = [this]() -> base::Vec2& {
    return Engine().GetAssets().Find<engine::Picture>("cross_promo/bramble")->pivot;
  };
  constexpr float OriginalPivot = 0.5f, MarkedPivot = 0;
  getPivot().x = MarkedPivot;
  Wait(0.1);
  EXPECT_EQ(getPivot().x, MarkedPivot) << "the picture is still the same";
  EXPECT_EQ(LeaveLevel(), "start");
  EXPECT_EQ(getPivot().x, OriginalPivot) << "the picture was unloaded, and is now loaded again";
}

class CrossPromoPages : public CrossPromoScenario, public testing::WithParamInterface<test::Player> {};

TEST_P(CrossPromoPages, HaveAllTheirTextsAndPictures) {
  setup.player = &GetParam();
  StartWithPromo();
  EXPECT_EQ(LeaveLevel(), Popup);
  SaveScreenshot("promo_" + GetParam().name);
}
INSTANTIATE_TEST_SUITE_P(Players, CrossPromoPages, testing::ValuesIn(test::Players));

}  // namespace
}  // namespace cross_promo
