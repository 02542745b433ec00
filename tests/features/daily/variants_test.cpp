// Tests parts of the daily challenge that this game doesn't use.
#include "engine/engine.h"
#include "engine/scene/scenes.h"
#include "engine/scene/types.h"
#include "features/daily/screens/play_button.h"
#include "features/daily/screens/rect_duplication.h"
#include "features/daily/screens/results/win_screen.h"
#include "features/daily/screens/scroll_row.h"
#include "tests/features/daily/daily_scenario.h"
#include "ui/windows/windows_manager.h"

namespace daily {

namespace {

struct PendingPreviewProvider final : IDailyChallengeLevelPreviewProvider {
  engine::PictureRequest GetCalendarDayLevelPreview(base::DateTime date) override {
    return [this, date](engine::PictureCallback) {
      requestedDays.push_back(date.Day());
      return base::Subscription();
    };
  }
  engine::PictureRequest GetWinScreenLevelPreview(base::DateTime date) override {
    return GetCalendarDayLevelPreview(date);
  }
  std::vector<int> requestedDays;
};

TEST_F(DailyScenario, LoadsPicturesOnlyForSolvedDays) {
  static PendingPreviewProvider previews;  // the game may still use it after the test
  previews.requestedDays.clear();
  StartInMenu();
  Module().Settings.UseCustomImagesForDays = true;
  Module().Game.LevelPreviewProvider = &previews;
  Module().Progress.UpdateProgressForDay({2026, 3, 4}, 1);
  Module().Progress.UpdateProgressForDay({2026, 3, 5}, 0.5f);
  OpenCalendar();
  EXPECT_EQ(previews.requestedDays, std::vector{4});
  EXPECT_TRUE(Sees("day_4/mark/preview/coming"));
  EXPECT_FALSE(Sees("day_4/number"));
}

TEST_F(DailyScenario, ImageWinScreenPassesTheCornersOfItsFrame) {
  StartInMenu();
  std::optional<std::array<base::Vec2, 4>> corners;
  DailyChallengeImageGameResultScreenSettings settings;
  settings.Month = {2026, 3, 2};
  settings.OnOpenDailyChallengeCalendar = [&](const auto& frame) { corners = frame; };
  auto* screen = Challenge().WindowsManager().Open<DailyChallengeImageWinScreen>(settings);
  Wait(1);
  EXPECT_TRUE(Sees("You solved the daily challenge for March 2."));
  Back();
  EXPECT_EQ(corners, screen->node().FindDeep("level_frame")->WorldCorners());
}

TEST_F(DailyScenario, PlayButtonCreatesTheContentForItsPlacementOnce) {
  StartInMenu();
  engine::Node& root = engine::CreateLayoutFromText(Engine(), R"(<node name="root">
      <DailyChallengePlayButton parent="#place"/>
      <node name="place"/>
      <node name="content" active="false"> <DailyChallengePlayButtonTestContent/> </node>
    </node>)",
                                                    "test", &Engine().GetScenes().PersistentRoot());
  auto& button = *root.Get<DailyChallengePlayButton>();
  const DailyChallengePlayButtonContentSettings contentForBanner{.BannerTemplate =
                                                                     engine::Template(*root.Find("content"))};
  using enum DailyChallengePlayButton::Placement;
  button.Init(contentForBanner, Calendar);
  button.Show();
  EXPECT_FALSE(button.Instance()) << "the settings have no template for the calendar";
  constexpr auto InvalidPlacement = static_cast<DailyChallengePlayButton::Placement>(3);
  EXPECT_THROW(button.Init(contentForBanner, InvalidPlacement), std::out_of_range);

  for (int attempt = 0; attempt < 2; ++attempt) button.Init(contentForBanner, Banner);
  ASSERT_EQ(root.Find("place")->Children().size(), 1u);
  button.Hide();
  EXPECT_FALSE(button.Instance()->node().IsActive());
}

TEST_F(DailyScenario, ANodeCanCopyItsSizeToAnother) {
  StartInMenu();
  const engine::Node& root = engine::CreateLayoutFromText(Engine(), R"(<node name="root">
      <node name="original" size="10 20" position="3 4"> <DailyChallengeRectDuplication target="#copy"/> </node>
      <node name="copy"/>
    </node>)",
                                                          "test", &Engine().GetScenes().PersistentRoot());
  Wait(0.1);
  EXPECT_EQ(root.Find("copy")->Size(), (base::Vec2{10, 20}));
}

TEST_F(DailyScenario, RotatesByDegreesPerSecond) {
  StartInMenu();
  const engine::Node& rays = engine::CreateLayoutFromText(
      Engine(), R"(<node> <DailyChallengeRotatingScript degreePerSecond="30"/> </node>)", "test",
      &Engine().GetScenes().PersistentRoot());
  Wait(2);
  EXPECT_NEAR(rays.Rotation(), 60, 1);
}

struct NumberElement final : DailyChallengeAbstractScrollRowElement {
  void SetData(const std::any& data) override { number = std::any_cast<int>(data); }
  int number = 0;
};

TEST_F(DailyScenario, ScrollRowHidesSurplusElements) {
  StartInMenu();
  Engine().GetTypes().Add<NumberElement>("NumberElement");
  engine::Node& root = engine::CreateLayoutFromText(Engine(), R"(<node name="root">
      <node name="row"> <DailyChallengeScrollRow element="#element"/> </node>
      <node name="element" active="false"> <NumberElement/> </node>
    </node>)",
                                                    "test", &Engine().GetScenes().PersistentRoot());
  engine::Node& row = *root.Find("row");
  row.Get<DailyChallengeScrollRow>()->SetData({1, 2, 3});
  row.Get<DailyChallengeScrollRow>()->SetData({7});
  EXPECT_EQ(row.Children().size(), 3u);
  const auto visibleElements = row.GetAllInChildren<NumberElement>(engine::NodeFilter::OnlyActive);
  ASSERT_EQ(visibleElements.size(), 1u);
  EXPECT_EQ(visibleElements[0]->number, 7);
}

}  // namespace

}  // namespace daily
