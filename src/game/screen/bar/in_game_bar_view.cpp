#include "game/screen/bar/in_game_bar_view.h"

#include <algorithm>

#include "base/time_utils.h"
#include "ui/texts/localization_extension.h"

namespace game {

using engine::AlignX;

void InGameBarView::Describe(engine::Fields& fields) {
  fields("row", _row);
  fields("date", _date);
  fields("difficulty", _difficulty);
  fields("mistakes", _mistakes);
  fields("score", _score);
  fields("bestScores", _bestScores);
  fields("time", _time);
  fields("timer", _timer);
  fields("pause", _pauseButton);
  fields("pauseIcon", _pauseIcon);
  fields.Optional("scoreAnimation", _scoreAnimation);
}

void InGameBarView::OnCreate() {
  Listen(_pauseButton->Clicked, [this] { OnEsc(); });
}

void InGameBarView::OnEsc() const {
  if (_onEscape) _onEscape();
}

void InGameBarView::Initialize(InGameBarModel& model) {
  Uninitialize();
  _model = &model;
  FollowSwitch(model.DateEnabled, _date->node());
  FollowSwitch(model.DifficultyEnabled, _difficulty->node());
  FollowSwitch(model.ScoreEnabled, _score->node());
  FollowSwitch(model.MistakesEnabled, _mistakes->node());
  FollowSwitch(model.TimerEnabled, *_time);
  Follow(model.Date, [this](base::DateTime date) {
    _date->Value().SetText(std::to_string(date.Day()));
    _date->Caption().SetKey("month_short_" + std::to_string(date.Month()));
  });
  Follow(model.Difficulty, [this](base::LevelDifficulty difficulty) {
    _difficulty->Value().SetKey(ui::ToLocalizationKeyWinScreen(difficulty));
  });
  Follow(model.Score, [this](int score) { _score->Value().SetText(std::to_string(score)); });
  Follow(model.Mistakes, [this](int) { ShowMistakes(); });
  Follow(model.MaxMistakes, [this](int) { ShowMistakes(); });
  Follow(model.TimeLimit, [this](int) { ShowTime(); });
  Follow(model.PlayTime, [this](float) { ShowTime(); });
  Follow(model.Paused,
         [this](bool isPaused) { _pauseIcon->SetPicture(isPaused ? "icons/play" : "icons/pause"); });
}

void InGameBarView::Uninitialize() {
  _modelSubscriptions.Clear();
  _model = nullptr;
}

void InGameBarView::FollowSwitch(base::RxProperty<bool>& property, engine::Node& block) {
  Follow(property, [this, &block](bool isOn) {
    block.SetActive(isOn);
    RefreshAlignment();
  });
}

void InGameBarView::ShowMistakes() {
  _mistakes->Value().SetText(std::to_string(_model->Mistakes.Value()) + "/" +
                             std::to_string(_model->MaxMistakes.Value()));
}

// Shows the remaining time if the level has a time limit, otherwise the play time.
void InGameBarView::ShowTime() {
  const int played = base::RoundToSeconds(_model->PlayTime.Value());
  const int limit = _model->TimeLimit.Value();
  _timer->SetTime(limit > 0 ? std::max(limit - played, 0) : played);
}

void InGameBarView::UpdateTargetScore(bool active, std::string_view title, std::string_view targetScore) {
  _bestScores->node().SetActive(active);
  RefreshAlignment();
  if (!active) return;
  _bestScores->Caption().SetText(title);
  _bestScores->Value().SetText(targetScore);
}

void InGameBarView::SetScoreAnimation(ScoreInGameBarAnimationView& animation) {
  _scoreAnimation = animation;
  RefreshAlignment();
}

void InGameBarView::RefreshAlignment() {
  const engine::Node* last = nullptr;
  for (const engine::Node* block : _row->Children())
    if (block->IsSelfActive()) last = block;
  for (const auto& block : {_mistakes, _score, _bestScores})
    block->SetAlignment(&block->node() == last ? AlignX::Right : AlignX::Center);
  if (_scoreAnimation) _scoreAnimation->SetScoreAnimationPosition(&_score->node() != last);
}

}  // namespace game
