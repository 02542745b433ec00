#include "menu/win/statistics_widget.h"

#include "core/services/project_context.h"
#include "menu/features.h"
#include "menu/play_time_text.h"
#include "menu/win/win_features.h"
#include "ui/texts/localization_extension.h"
#include "ui/windows/windows_by_record.h"

namespace menu {

using base::GameType;

namespace {
bool AreBestScoresAvailable() {
  const auto* bestScores = core::ProjectContext::GetInstance<IBestScoresWinScreen>();
  return bestScores && bestScores->IsAvailable();
}

// Returns the row that contains a value and its name.
engine::Node& RowOf(const engine::Text& value) {
  return *value.node().Parent();
}
}  // namespace

void StatisticsWidget::Describe(engine::Fields& fields) {
  SettingsDrivenWidget::Describe(fields);
  fields("trend", _trendText);
  fields("difficulty", _difficultyText);
  fields("score", _scoreText);
  fields("time", _timeText);
  fields("more", _buttonMore);
  fields("main", _mainLayout);
  fields("header", _header);
  fields("trends", _trends);
}

void StatisticsWidget::OnCreate() {
  Listen(_buttonMore->Clicked, [this] { OnClickAllStatistics(); });
}

bool StatisticsWidget::Configure(const game::WinScreenSettings& winSettings, ui::Action openStatistics) {
  const bool isEvent =
      winSettings.GameType == GameType::LiveOps || winSettings.GameType == GameType::EventsLimited;
  _header->SetActive(!isEvent);
  ShowTrend(winSettings);
  ShowResult(winSettings);
  _openStatistics = std::move(openStatistics);
  _buttonMore->SetInteractable(ui::HasWindowFor<StatisticsWindowSettings>());
  const float height = engine::RequestedSizeOf(ContentParent(), engine::Axis::Vertical).preferred;
  _mainLayout->SetPreferred({_mainLayout->Preferred().x, height});
  return true;
}

void StatisticsWidget::ShowResult(const game::WinScreenSettings& winSettings) {
  const bool hasScore = winSettings.Score >= 0;
  RowOf(*_scoreText).SetActive(hasScore && !AreBestScoresAvailable());
  if (hasScore) _scoreText->SetText(std::to_string(winSettings.Score));
  const bool hasTime = winSettings.Time >= 0;
  RowOf(*_timeText).SetActive(hasTime);
  if (hasTime) _timeText->SetText(PlayTimeText(winSettings.Time));
  const bool hasDifficulty = winSettings.Difficulty != base::LevelDifficulty::Undefined;
  RowOf(*_difficultyText).SetActive(hasDifficulty);
  if (hasDifficulty) _difficultyText->SetKey(ui::ToLocalizationKeyWinScreen(winSettings.Difficulty));
}

void StatisticsWidget::ShowTrend(const game::WinScreenSettings& winSettings) {
  const bool isShown = winSettings.Trend && !winSettings.Trend->Description.empty();
  _trends->SetActive(isShown);
  if (isShown) _trendText->SetText(winSettings.Trend->Description);
}

void StatisticsWidget::OnClickAllStatistics() const {
  if (_isInteractable) ui::Run(_openStatistics);
}

// --- StatsWidgetProvider

void StatsWidgetProvider::AddWidgetsInternal(game::WinScreenWidgets& widgets) {
  widgets.push_back(std::make_shared<game::DefaultWinScreenWidgetWrapper>(
      engine::Template("layouts/win/statistics_widget")));
}

}  // namespace menu
