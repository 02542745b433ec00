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

void ShowRow(const base::Ref<engine::Text>& valueText, bool isShown) {
  if (valueText) valueText->node().Parent()->SetActive(isShown);
}

bool IsRowHidden(const base::Ref<engine::Text>& valueText) {
  return valueText && !valueText->node().Parent()->IsSelfActive();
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
  fields("header", _headerLayout);
  fields("trends", _trendsLayout);
  fields("height", _defaultPreferredHeight);
  fields("entryHeight", _entryHeight);
}

void StatisticsWidget::OnCreate() {
  if (_buttonMore) Listen(_buttonMore->Clicked, [this] { OnClickAllStatistics(); });
}

bool StatisticsWidget::Configure(const game::WinScreenSettings& winSettings, ui::Action openStatistics) {
  const bool hasContent = _scoreText || _timeText || _difficultyText || winSettings.Trend;
  if (!hasContent) return false;
  const bool isEvent =
      winSettings.GameType == GameType::LiveOps || winSettings.GameType == GameType::EventsLimited;
  _headerLayout->node().SetActive(!isEvent);
  ShowTrend(winSettings);
  ShowResult(winSettings);
  _openStatistics = std::move(openStatistics);
  if (_buttonMore) _buttonMore->SetInteractable(ui::HasWindowFor<StatisticsWindowSettings>());
  UpdateHeight();
  return true;
}

void StatisticsWidget::ShowResult(const game::WinScreenSettings& winSettings) {
  const bool hasScore = winSettings.Score >= 0;
  ShowRow(_scoreText, hasScore && !AreBestScoresAvailable());
  if (_scoreText && hasScore) _scoreText->SetText(std::to_string(winSettings.Score));
  const bool hasTime = winSettings.Time >= 0;
  ShowRow(_timeText, hasTime);
  if (_timeText && hasTime) _timeText->SetText(PlayTimeText(winSettings.Time));
  const bool hasDifficulty = winSettings.Difficulty != base::LevelDifficulty::Undefined;
  ShowRow(_difficultyText, hasDifficulty);
  if (_difficultyText && hasDifficulty)
    _difficultyText->SetKey(ui::ToLocalizationKeyWinScreen(winSettings.Difficulty));
}

void StatisticsWidget::ShowTrend(const game::WinScreenSettings& winSettings) {
  const bool isShown = _trendText && winSettings.Trend && !winSettings.Trend->Description.empty();
  _trendsLayout->node().SetActive(isShown);
  if (isShown) _trendText->SetText(winSettings.Trend->Description);
}

void StatisticsWidget::UpdateHeight() {
  float height = _defaultPreferredHeight;
  for (const bool isHidden : {IsRowHidden(_difficultyText), IsRowHidden(_scoreText), IsRowHidden(_timeText)})
    if (isHidden) height -= _entryHeight;
  const auto* column = ContentParent().Get<engine::Column>();
  const float spacing = column ? column->Settings().spacing : 0;
  for (const auto& row : {_headerLayout, _trendsLayout})
    if (!row->node().IsSelfActive()) height -= row->Minimum().y + spacing;
  _mainLayout->SetPreferred({_mainLayout->Preferred().x, height});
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
