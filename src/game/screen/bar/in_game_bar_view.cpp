#include "game/screen/bar/in_game_bar_view.h"

#include "engine/motion/animate.h"
#include "ui/texts/day_text.h"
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
  fields("messageHeight", _messageHeight);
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
  BindVisibility(model.DateEnabled, _date->node());
  BindVisibility(model.DifficultyEnabled, _difficulty->node());
  BindVisibility(model.ScoreEnabled, _score->node());
  BindVisibility(model.MistakesEnabled, _mistakes->node());
  BindVisibility(model.TimerEnabled, *_time);
  SubscribeTo(model.Date, [this](base::DateTime date) { ShowDate(date); });
  if (auto* localization = ui::LocalizationController::Instance())
    _modelSubscriptions.Listen(localization->OnLanguageChange, [this] { ShowDate(_model->Date.Value()); });
  SubscribeTo(model.Difficulty, [this](base::LevelDifficulty difficulty) {
    const std::string difficultyNameKey = ui::ToLocalizationKeyWinScreen(difficulty);
    _difficulty->Value().SetKey(difficultyNameKey);
  });
  SubscribeTo(model.Score, [this](int score) { _score->Value().SetText(std::to_string(score)); });
  SubscribeTo(model.Mistakes, [this](int) { ShowMistakes(); });
  SubscribeTo(model.MaxMistakes, [this](int) { ShowMistakes(); });
  SubscribeTo(model.TimeLimit, [this](int) { ShowTime(); });
  SubscribeTo(model.PlayTime, [this](float) { ShowTime(); });
  SubscribeTo(model.Paused,
              [this](bool isPaused) { _pauseIcon->SetPicture(isPaused ? "icons/play" : "icons/pause"); });
}

void InGameBarView::Uninitialize() {
  _modelSubscriptions.Clear();
  _model = nullptr;
}

void InGameBarView::BindVisibility(base::RxProperty<bool>& property, engine::Node& block) {
  SubscribeTo(property, [this, &block](bool isOn) {
    block.SetActive(isOn);
    RefreshAlignment();
  });
}

void InGameBarView::ShowDate(base::DateTime date) {
  const auto* localization = ui::LocalizationController::Instance();
  if (!localization) return;
  const std::string month = localization->GetValueByKey("month_short_" + std::to_string(date.Month()));
  _date->Value().SetKey("game_date", ui::FormatDayOfMonth(*localization, date), month);
}

void InGameBarView::ShowMistakes() {
  const std::string mistakes = std::to_string(_model->Mistakes.Value());
  const std::string maxMistakes = std::to_string(_model->MaxMistakes.Value());
  _mistakes->Value().SetText(mistakes + "/" + maxMistakes);
}

void InGameBarView::ShowTime() {
  _timer->SetTime(_model->SecondsOnTimer());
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

void InGameBarView::SetValuesVisible(bool isVisible) {
  constexpr float FadeDuration = 0.2f;
  if (isVisible == _areValuesVisible) return;
  _areValuesVisible = isVisible;
  _valuesFade.Kill();
  _valuesFade = engine::FadeTo(*_row->Get<engine::OpacityGroup>(), isVisible ? 1.0f : 0.0f, FadeDuration);
}

base::Vec2 InGameBarView::MessagePosition() const {
  return _row->WorldTransform().Apply(_row->LocalRect().Center() - base::Vec2{0, _messageHeight / 2});
}

void InGameBarView::RefreshAlignment() {
  const engine::Node* lastVisibleBlock = nullptr;
  for (const engine::Node* block : _row->Children())
    if (block->IsSelfActive()) lastVisibleBlock = block;
  const auto isAtEndOfRow = [&](const InGameBarBlock& block) { return &block.node() == lastVisibleBlock; };
  for (const auto& block : {_mistakes, _score, _bestScores})
    block->SetAlignment(isAtEndOfRow(*block) ? AlignX::Right : AlignX::Center);
  const bool isScoreCentred = !isAtEndOfRow(*_score);
  if (_scoreAnimation) _scoreAnimation->SetScoreAnimationPosition(isScoreCentred);
}

}  // namespace game
