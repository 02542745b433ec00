/*
 * Fills the gallery's rows with cells and keeps each cell in step with its award's picture.
 * AwardsRow creates missing cells, places them side by side and hands each of them an award. The
 * cell sets its texts and starts to load the picture in Show, and the picture's state then decides
 * whether the details or the placeholder are visible. Spare cells are deactivated and reused
 * later, so SetData must set everything that depends on the award, including what the previous
 * award has left behind.
 */
#include "features/awards/screens/award_cells.h"

#include "features/awards/awards_analytics.h"
#include "features/awards/rules/award_time.h"
#include "ui/effects/shimmer.h"

namespace awards {

using PictureState = ui::PictureHolder::State;

void AwardCell::Describe(engine::Fields& fields) {
  fields("picture", _picture);
  fields("placeholder", _placeholder);
  fields("details", _details);
  fields("title", _title);
  fields("status", _status);
}

void AwardCell::OnCreate() {
  Listen(_picture->StateChanged, [this](PictureState state) { OnPictureChanged(state); });
  // The listener hears only later changes, so the current state has to be applied once.
  OnPictureChanged(_picture->GetState());
}

void AwardCell::Show(const AbstractAwardModel& award, const std::string& title, const std::string& status) {
  _awardId = award.AwardId;
  node().SetName("award_" + std::to_string(_awardId));
  node().SetActive(true);
  _title->SetText(title);
  _status->SetText(status);
  _picture->Load(_gallery->Manager().GetAwardSpriteAsync(award, AwardResourceType::Thumbnail));
}

void AwardCell::OnPictureChanged(PictureState state) {
  _details->SetActive(state == PictureState::Shown);
  // After a failure the placeholder stays, but without its shimmer. In states other than these and
  // Shown, both nodes are hidden.
  _placeholder->SetActive(state == PictureState::Loading || state == PictureState::Failed);
  for (ui::Shimmer* shimmer : _placeholder->GetAllInChildren<ui::Shimmer>())
    shimmer->SetEnabled(state == PictureState::Loading);
}

void AwardCell::Deactivate() {
  _picture->Clear();
  node().SetActive(false);
}

// --- cups

void ChallengeCellView::Describe(engine::Fields& fields) {
  AwardCell::Describe(fields);
  fields("spotlight", _spotlight);
  fields("rim", _rimLight);
  fields("button", _button);
  fields("mark", _completedMark);
  fields("bar", _progressBar);
  fields("line", _progressFill);
  fields("minimalLine", _minimalFillWidth);
  fields("lockedColour", _lockedColour);
  fields("inProgressAt", _anchoredPosInProgress);
  fields("doneAt", _anchoredPosDone);
}

void ChallengeCellView::OnCreate() {
  AwardCell::OnCreate();
  _lockedMaterial->Set("amount", 0);
  _lockedMaterial->Set("white", 0.4f);
  const auto rimMaterial = std::make_shared<engine::Material>(engine::Material::Shader::Grey);
  rimMaterial->Set("white", 1);
  _rimLight->SetMaterial(rimMaterial);
  // The picture may arrive after SetData has returned, so the silhouette copies it on each state
  // change.
  Listen(_picture->StateChanged,
         [this](PictureState) { _rimLight->SetPicture(_picture->GetImage().GetPicture()); });
  Listen(_button->Clicked, [this] { OnAwardClick(); });
}

void ChallengeCellView::OnFieldsChanged() {
  if (_awardId != 0) _picture->GetImage().SetColour(_isLocked ? _lockedColour : base::Colour::White());
}

void ChallengeCellView::SetData(const AwardChallengeModel& cup) {
  const bool isCompleted = cup.IsFull();
  _completedMark->SetActive(isCompleted);
  _progressBar->SetActive(!isCompleted);
  _status->node().SetPosition(isCompleted ? _anchoredPosDone : _anchoredPosInProgress);
  float progress = 0;
  // Without this check, a cup with 0 of 0 days would give NaN. A cup with 12 of 30 gives 0.4.
  if (cup.RequiredValue != 0)
    progress = static_cast<float>(cup.CurrentValue) / static_cast<float>(cup.RequiredValue);
  ShowProgress(progress);

  const base::DateTime today = ToDateTimeFromUnix(UnixTimeNow());
  const bool isCurrentMonth = _gallery->GetYearParam(cup.AwardId) == today.Year() &&
                              _gallery->GetMonthParam(cup.AwardId) == today.Month();
  _spotlight->SetActive(isCompleted || isCurrentMonth);
  _isLocked = !isCompleted;
  _picture->GetImage().SetMaterial(_isLocked ? _lockedMaterial : nullptr);
  _rimLight->node().SetActive(_isLocked);

  constexpr bool isFullName = true, withArabicFix = true;
  const int month = _gallery->GetMonthParam(cup.AwardId);
  const std::string monthName = _gallery->Texts().GetMonthLocalized(month, isFullName, withArabicFix);
  const std::string status =
      isCompleted ? _gallery->Texts().GetDcCompleted()
                  : _gallery->Texts().GetProgressTextLocalized(cup.CurrentValue, cup.RequiredValue);
  Show(cup, monthName, status);
  // Must follow Show, which sets _awardId: in a new cell the id is still 0, and OnFieldsChanged
  // would skip the colour.
  OnFieldsChanged();
}

// On a bar 200 wide, a progress of 0.01 gives 2, which is raised to the minimal width of 6, and
// 1.2 is cut to the full 200. Without progress, the line is hidden unless the settings ask for it.
void ChallengeCellView::ShowProgress(float progress) {
  _progressFill->SetActive(progress != 0 || _gallery->Manager().Settings().ShowProgressOnZero);
  _progressFill->SetSizeDelta(
      {std::max(_minimalFillWidth, std::min(progress, 1.0f) * _progressBar->Size().x), 0});
}

void ChallengeCellView::OnAwardClick() {
  // The calendar is opened inside the condition, and only if the picture is shown. If
  // OpenCalendarForCup returns false, there is neither a sound nor an analytics event.
  if (_picture->GetState() != PictureState::Shown || !_gallery->OpenCalendarForCup(_awardId)) return;
  _gallery->PlayClick();
  Analytics::Action(AwardsActions::dc_calendar);
}

// --- medals

void EventCellView::SetData(const AwardEventModel& medal) {
  Show(medal, _gallery->GetAwardLocalized(medal),
       _gallery->Texts().GetCollectedDateTextLocalized(medal.ReceivedTimestamp));
}

// --- rows

void AwardsRow::Describe(engine::Fields& fields) {
  fields("cell", _cellTemplate);
  fields("cells", _contentParent);
  fields("ornaments", _ornaments);
}

template <class CupOrMedalCell, class Model>
void AwardsRow::FillCells(const std::vector<Model>& awards, int countInRow) {
  const float cellWidth = 1 / static_cast<float>(countInRow);
  for (std::size_t i = 0; i < awards.size(); ++i) {
    if (i == _cells.size()) _cells.emplace_back(_cellTemplate.Make<AwardCell>(*_contentParent));
    const float left = cellWidth * static_cast<float>(i);
    // Anchors are fractions of the parent's size: with 3 places, the second cell reaches from 1/3
    // to 2/3, even if the row has only 2 awards.
    _cells[i]->node().SetAnchors({{left, 0}, {left + cellWidth, 1}});
    // Throws std::bad_cast if the template makes the other kind of cell, so cups and medals need
    // rows with different templates.
    dynamic_cast<CupOrMedalCell&>(*_cells[i]).SetData(awards[i]);
  }
  DeactivateFrom(awards.size());
  ShowOrnaments(countInRow, countInRow - static_cast<int>(std::ssize(awards)));
}

// Places the ornaments from right to left. With 3 places and 1 award, 2 places are free: the first
// ornament gets 2/3 to 1, the second 1/3 to 2/3, and a third one is hidden.
void AwardsRow::ShowOrnaments(int countInRow, int freePlaces) {
  const float placeWidth = 1 / static_cast<float>(countInRow);
  int placesAfterOrnament = 0;
  for (engine::Node* ornament : _ornaments->Children()) {
    const float right = 1 - placeWidth * static_cast<float>(placesAfterOrnament);
    ornament->SetAnchors({{right - placeWidth, 0}, {right, 1}});
    ornament->SetActive(placesAfterOrnament < freePlaces);
    ++placesAfterOrnament;
  }
}

void AwardsRow::SetData(const std::vector<AwardChallengeModel>& cups, int countInRow) {
  FillCells<ChallengeCellView>(cups, countInRow);
}

void AwardsRow::SetData(const std::vector<AwardEventModel>& medals, int countInRow) {
  FillCells<EventCellView>(medals, countInRow);
}

void AwardsRow::DeactivateFrom(std::size_t first) {
  for (std::size_t i = first; i < _cells.size(); ++i) _cells[i]->Deactivate();
}

}  // namespace awards
