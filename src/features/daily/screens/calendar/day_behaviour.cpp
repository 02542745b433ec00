#include "features/daily/screens/calendar/day_behaviour.h"

#include <algorithm>

#include "engine/motion/animate.h"
#include "engine/scene/fields.h"
#include "features/daily/daily_challenge_context.h"
#include "features/daily/screens/theme_colour.h"
#include "ui/texts/plain_text.h"

namespace daily {

engine::Tween Pulse(engine::Tween tween) {
  return tween.SetLoops(2, engine::LoopKind::BackAndForth).SetEase(engine::Ease::InOutCubic);
}

DailyChallengeCalendarDayColorConfig DailyChallengeCalendarDayColorConfig::FromCurrentTheme() {
  return {.ColorProgressBarBackSelected = GetThemeColour("calendar_day_progress_bar_back_selected"),
          .ColorProgressBarBackDefault = GetThemeColour("calendar_day_progress_bar_back_default"),
          .ColorProgressBarSelected = GetThemeColour("calendar_day_progress_bar_select"),
          .ColorProgressBarDefault = GetThemeColour("calendar_day_progress_bar_default"),
          .ColorDaySelected = GetThemeColour("text_calendar_day_selected"),
          .ColorDayLocked = GetThemeColour("text_calendar_day_locked"),
          .ColorDayUnlocked = GetThemeColour("text_calendar_day_unlocked"),
          .ColorCalendarBackground = GetThemeColour("back_calendar_month")};
}

void DailyChallengeCalendarDayAbstractBehaviour::Describe(engine::Fields& fields) {
  fields("button", _button);
  fields("group", _group);
  fields("number", _number);
  fields("missed", _missedMark);
  fields.Optional("coming", _comingMark);
  fields("ring", _ringTemplate);
  fields("selected", _selectedPicture);
}

void DailyChallengeCalendarDayAbstractBehaviour::SetData(
    const DailyChallengeCalendarDayData& data, base::DateTime today,
    const DailyChallengeCalendarDayColorConfig& colours) {
  _data = data;
  _colours = colours;
  _isLocked = data.Date > today;
  _selectionMarker = nullptr;
  const std::string number = data.HasDate() ? std::to_string(data.Date.Day()) : "";
  node().SetName(data.HasDate() ? "day_" + number : "no_day");
  _group->SetAlpha(data.HasDate() ? 1 : 0);
  _group->SetAcceptsTouches(data.HasDate());
  _number->SetFontStyle(_isLocked ? ui::ProjectFontStyle::BodyDefault : ui::ProjectFontStyle::BodyBold);
  _number->SetText(ui::ToDisplayText(number));
  UpdateState();
}

void DailyChallengeCalendarDayAbstractBehaviour::Select(engine::Image& marker) {
  _selectionMarker = marker;
  UpdateState();
  UpdateSelectionMarker();
}

void DailyChallengeCalendarDayAbstractBehaviour::Deselect() {
  _selectionMarker = nullptr;
  UpdateState();
}

void DailyChallengeCalendarDayAbstractBehaviour::UpdateSelectionMarker() {
  constexpr float FrameWidth = 3;
  constexpr base::Vec2 LargeSize{46, 46}, DiscSize{38, 38};
  if (!IsSelected()) return;
  const bool isDrawnBehindDay = UseDefaultSelection();
  // The progress ring of a started day only fits onto a disc.
  const bool hasPicture = !_selectedPicture.Name().empty() && !IsStarted();
  _selectionMarker->SetPicture(hasPicture ? _selectedPicture : engine::Asset<engine::Picture>());
  _selectionMarker->SetRadius(hasPicture ? 0 : LargeSize.x / 2);
  _selectionMarker->SetOutline(IsSolved() && !hasPicture ? FrameWidth : 0);
  _selectionMarker->node().SetSize(IsSolved() || hasPicture ? LargeSize : DiscSize);
  _selectionMarker->node().SetParent(&node());
  if (isDrawnBehindDay) _selectionMarker->node().SetAsFirstSibling();
}

bool DailyChallengeCalendarDayAbstractBehaviour::IsSolved() const {
  return IsComplete(_data.Progress) && !_data.IgnoreProgressForAnimation && !_isLocked;
}

bool DailyChallengeCalendarDayAbstractBehaviour::IsStarted() const {
  return _data.Progress > 0 && !IsComplete(_data.Progress) && !_isLocked;
}

void DailyChallengeCalendarDayAbstractBehaviour::UpdateState() {
  const bool isSolved = IsSolved();
  const bool isStarted = IsStarted();

  if (isStarted && !_ring) _ring = _ringTemplate.Make<DailyChallengeProgressRing>(node());
  if (_ring) {
    _ring->node().SetActive(isStarted);
    UpdateRing();
  }
  _missedMark->SetActive(_data.HasDate() && !isSolved && !isStarted && !_isLocked && !IsSelected());
  if (_comingMark) _comingMark->SetActive(_isLocked);
  _number->node().SetActive(!isSolved);
  _number->SetColour(NumberColour());
  ShowSolvedMark(isSolved);
}

void DailyChallengeCalendarDayAbstractBehaviour::UpdateRing() {
  // Leave a visible gap in the ring until the level is solved.
  constexpr float ProgressBarMaxProgressValue = 0.975f;
  // Make the ring smaller on a selected day, so that it doesn't touch the edge of the selection marker.
  constexpr base::Vec2 SelectedSize{33, 33}, NormalSize{38, 38};
  _ring->node().SetSize(IsSelected() ? SelectedSize : NormalSize);
  _ring->SetProgress(std::min(_data.Progress, ProgressBarMaxProgressValue));
  if (IsSelected())
    _ring->SetColours(_colours.ColorProgressBarSelected, _colours.ColorProgressBarBackSelected);
  else
    _ring->SetColours(_colours.ColorProgressBarDefault, _colours.ColorProgressBarBackDefault);
}

base::Colour DailyChallengeCalendarDayAbstractBehaviour::NumberColour() const {
  if (IsSelected()) return _colours.ColorDaySelected;
  return _isLocked ? _colours.ColorDayLocked : _colours.ColorDayUnlocked;
}

void DailyChallengeCalendarDayStarBehaviour::Describe(engine::Fields& fields) {
  DailyChallengeCalendarDayAbstractBehaviour::Describe(fields);
  fields("star", _star);
  fields("shine", _shine);
}

void DailyChallengeCalendarDayStarBehaviour::ShowWinAnimation(float duration) {
  if (!Data().HasDate()) return;
  constexpr base::Vec2 LargestStarSize{49, 49};
  Pulse(engine::SizeTo(*_star, LargestStarSize, duration / 2));
  auto& shine = _shine.Make<engine::Image>(node());
  Pulse(engine::FadeTo(shine, 1, duration / 2).From(0.0f)).OnComplete([&shine] { shine.node().Destroy(); });
}

void DailyChallengeCalendarDayImageBehaviour::Describe(engine::Fields& fields) {
  DailyChallengeCalendarDayAbstractBehaviour::Describe(fields);
  fields("preview", _preview);
  fields("centre", _centre);
}

void DailyChallengeCalendarDayImageBehaviour::OnCreate() {
  Listen(_preview->StateChanged, [this](ui::PictureHolder::State) {
    _centre->node().SetActive(UseDefaultSelection());
    UpdateSelectionMarker();
  });
}

void DailyChallengeCalendarDayImageBehaviour::UpdateCentreColour() {
  constexpr float ColourChangeSeconds = 0.2f;
  const base::Colour colour =
      IsSelected() ? Colours().ColorProgressBarDefault : Colours().ColorCalendarBackground;
  engine::ColourTo(*_centre, colour, ColourChangeSeconds);
}

void DailyChallengeCalendarDayImageBehaviour::ShowSolvedMark(bool isSolved) {
  UpdateCentreColour();
  const base::DateTime noPreview;
  const base::DateTime previewDate = isSolved ? Data().Date : noPreview;
  if (previewDate == _previewDate) return;
  _previewDate = previewDate;
  auto* previews = DailyChallengeContext::Get().Game.LevelPreviewProvider;
  if (isSolved && previews)
    _preview->Load(previews->GetCalendarDayLevelPreview(previewDate));
  else
    _preview->Clear();
}

void DailyChallengeCalendarDayImageBehaviour::ShowWinAnimation(float duration) {
  Pulse(engine::SizeTo(_preview->node(), {38, 38}, duration / 2));
}

}  // namespace daily
