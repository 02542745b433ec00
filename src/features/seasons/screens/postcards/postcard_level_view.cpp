/*
 * Draws one level as a stamp according to its state, its progress and whether it is selected.
 * Initialize() decides what is visible and whether the stamp can be tapped, and then calls
 * Select(), which sets the icon's scale and ends in ShowColours(). The progress ring doubles as
 * state: its presence tells a started level from a new one and decides the icon's scale, so it has
 * to exist before Select() runs.
 */
#include "features/seasons/screens/postcards/postcard_level_view.h"

#include <algorithm>
#include <cmath>

#include "engine/motion/animate.h"
#include "features/seasons/rules/stage_based_event.h"

namespace seasons {

void PostcardLevelViewDifficultySetting::Describe(engine::Fields& fields) {
  fields("difficulty", Difficulty);
  fields("background", BackgroundColor);
  fields("main", MainColor);
  fields("progressBackground", ProgressBackgroundColor);
}

void PostcardLevelViewSettings::Describe(engine::Fields& fields) {
  fields("iconUnlockedScale", IconUnlockedScale);
  fields("iconInProgressScale", IconInProgressScale);
  fields("selectedScale", SelectedAnimationScale);
  fields("selectedDuration", SelectedAnimationDuration);
  fields("selectedDifficulty", SelectedItemDifficult);
  fields("difficulty", Difficulties);
}

void PostcardLevelView::Describe(engine::Fields& fields) {
  fields("body", _body);
  fields("border", _border);
  fields("background", _background);
  fields("icon", _icon);
  fields("button", _button);
  fields("progressBar", _progressBarTemplate);
  fields("progressBarParent", _progressBarParent);
  fields("settings", _settings);
}

void PostcardLevelView::Initialize(LiveOpsLevel level, engine::Node& card, OnClick onLevelClick) {
  _level = std::move(level);
  _card = card;
  node().SetName("level_" + std::to_string(_level.LevelNum));
  const bool isOpen = !_level.IsComplete() && _level.State != LiveOpsLevelState::Locked;
  _body->SetActive(!_level.IsComplete());
  _border->SetActive(!_level.IsComplete());
  _button->SetInteractable(isOpen);
  Listen(_button->Clicked, [this, onLevelClick = std::move(onLevelClick)] { onLevelClick(*this); });
  // Progress below Epsilon counts as none: the level gets no ring and IsNewLevel() stays true. By
  // default its icon then has scale 1 instead of 0.7.
  const bool isStarted = std::abs(_level.Progress) >= LiveOpsStageBasedEvent::Epsilon;
  if (isOpen && isStarted) {
    _progressBar = _progressBarTemplate.Make<ui::RadialProgressBar>(*_progressBarParent);
    _progressBar->Setup();
    _progressBar->SetProgress(_level.Progress);
  }
  // Even an unselected stamp needs this call, since it applies the first scale and colours.
  constexpr bool isSelected = false;
  Select(isSelected);
}

void PostcardLevelView::Select(bool isSelected) {
  _isSelected = isSelected;
  // The old pulse is stopped and the scale restored first, so a new pulse can't start from a
  // half-shrunk icon. With the default settings, the icon of a started level swings between 0.7
  // and 0.7 * 0.8 = 0.56, taking 0.6 s each way.
  _pulse.Kill();
  _icon->node().SetScale(UnselectedScale());
  if (isSelected) {
    _pulse = engine::ScaleTo(_icon->node(), UnselectedScale() * _settings.SelectedAnimationScale,
                             _settings.SelectedAnimationDuration);
    _pulse.SetEase(engine::Ease::InOutCubic).SetLoops(-1, engine::LoopKind::BackAndForth).SetUnscaled();
  }
  ShowColours();
}

void PostcardLevelView::ShowColours() {
  const int difficulty = _isSelected ? _settings.SelectedItemDifficult : _level.Difficulty;
  const auto setting =
      std::ranges::find(_settings.Difficulties, difficulty, &PostcardLevelViewDifficultySetting::Difficulty);
  // A difficulty that isn't listed gets the default setting. Its colours all have alpha 0, so the
  // background, the icon and the ring become transparent.
  const bool hasSetting = setting != _settings.Difficulties.end();
  const auto colours = hasSetting ? *setting : PostcardLevelViewDifficultySetting{};
  _background->SetColour(colours.BackgroundColor);
  _icon->SetColour(colours.MainColor);
  if (!_progressBar) return;
  constexpr bool IsBack = false, IsFront = true;
  _progressBar->SetColor(colours.ProgressBackgroundColor, IsBack);
  _progressBar->SetColor(colours.MainColor, IsFront);
}

void PostcardLevelView::Resize(base::Vec2 cellSize) {
  constexpr float DesignSize = 80;
  // The body is laid out for a cell of 80 units: a cell of 60 by 60 gives a scale of 0.75.
  // CellScale() later reports only the y part.
  _body->SetScale(cellSize / DesignSize);
}

}  // namespace seasons
