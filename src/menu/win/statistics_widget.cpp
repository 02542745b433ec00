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
  const auto* scores = core::ProjectContext::GetInstance<IBestScoresWinScreen>();
  return scores && scores->IsAvailable();
}

void ShowRow(const base::Ref<engine::Text>& value, bool isShown) {
  if (value) value->node().Parent()->SetActive(isShown);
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

bool StatisticsWidget::Configure(const game::WinScreenSettings& info, ui::Action onClickMore) {
  if (!_scoreText && !_timeText && !_difficultyText && !info.Trend) return false;
  const bool isEvent = info.GameType == GameType::LiveOps || info.GameType == GameType::EventsLimited;
  _headerLayout->node().SetActive(!isEvent);
  ShowTrend(info);

  ShowRow(_scoreText, info.Score >= 0 && !AreBestScoresAvailable());
  if (_scoreText && info.Score >= 0) _scoreText->SetText(std::to_string(info.Score));
  ShowRow(_timeText, info.Time >= 0);
  if (_timeText && info.Time >= 0) _timeText->SetText(PlayTimeText(info.Time));
  ShowRow(_difficultyText, info.Difficulty != base::LevelDifficulty::Undefined);
  if (_difficultyText && info.Difficulty != base::LevelDifficulty::Undefined)
    _difficultyText->SetKey(ui::ToLocalizationKeyWinScreen(info.Difficulty));

  _onClickMore = std::move(onClickMore);
  if (_buttonMore) _buttonMore->SetInteractable(ui::HasWindowFor<StatisticsWindowSettings>());
  RecomputeHeight();
  return true;
}

void StatisticsWidget::ShowTrend(const game::WinScreenSettings& info) {
  const bool isShown = _trendText && info.Trend && !info.Trend->Description.empty();
  _trendsLayout->node().SetActive(isShown);
  if (isShown) _trendText->SetText(info.Trend->Description);
}

void StatisticsWidget::RecomputeHeight() {
  float height = _defaultPreferredHeight;
  for (const engine::Text* value :
       std::array<const engine::Text*, 3>{_difficultyText.Get(), _scoreText.Get(), _timeText.Get()})
    if (value && !value->node().Parent()->IsSelfActive()) height -= _entryHeight;
  const auto* column = ContentParent().Get<engine::Column>();
  for (const auto& row : {_headerLayout, _trendsLayout})
    if (!row->node().IsSelfActive()) height -= row->Minimum().y + (column ? column->spacing : 0);
  _mainLayout->SetPreferred({_mainLayout->Preferred().x, height});
}

void StatisticsWidget::OnClickAllStatistics() const {
  if (_isInteractable) ui::Run(_onClickMore);
}

}  // namespace menu
