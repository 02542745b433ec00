// Lets testers simulate the end of a level, and shows the resulting trend. Doesn't change the player's saved
// data.
#pragma once

#include "features/trends/rules/trends.h"
#include "features/trends/screens/trends_test_views.h"
#include "ui/controls/clicks.h"
#include "ui/windows/window_view_controller.h"

namespace trends {

class TrendsDebugWindow final : public ui::AbstractWindowViewController {
 public:
  // Fields: date, score, time, mistakes, trend, win, winDaily, lose, close; plus those of the base class
  void Describe(engine::Fields& fields) override;
  std::string ScreenId() const override { return "trends_debug"; }
  bool OnBackKey() override;

 private:
  void OnInit() override;
  void OnSubscribe() override;
  void OnUnsubscribe() override { _clicks.Clear(); }
  void SimulateGame(base::GameType gameType, bool isWin);

  base::Ref<TrendsTestDateView> _date;
  base::Ref<TrendsTestIntValue> _score;
  base::Ref<TrendsTestIntValue> _time;
  base::Ref<TrendsTestIntValue> _mistakes;
  base::Ref<ui::LocalizedText> _trendText;
  base::Ref<ui::VardButton> _winButton;
  base::Ref<ui::VardButton> _winDailyButton;
  base::Ref<ui::VardButton> _loseButton;
  base::Ref<ui::VardButton> _closeButton;

  core::MemoryPreferences _preferences;
  core::KeyValueDataProvider _savedValues{_preferences};
  CachedStatistics _statistics{statistics::StatisticsUtils::GetData};
  std::optional<Trends> _trends;
  ui::Clicks _clicks;
};

}  // namespace trends
