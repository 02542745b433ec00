#include "game/screen/board/variants/classic_board_view.h"

#include "engine/motion/animate.h"

namespace game {

namespace {
constexpr float AnimationDuration = 0.2f;

EventType ToCompletionEvent(AutocompleteType type) {
  switch (type) {
    case AutocompleteType::Block:
      return EventType::NonetComplete;
    case AutocompleteType::Row:
      return EventType::HLineComplete;
    case AutocompleteType::Column:
      return EventType::VLineComplete;
    case AutocompleteType::Final:
    case AutocompleteType::Series:
      break;
  }
  return EventType::None;
}
}  // namespace

void ClassicBoardView::UnInitialize() {
  ClassicLikeBoardView::UnInitialize();
  _autocompleteAnimation.Kill();
  _isAutocompleteAnimationPlaying = false;
}

void ClassicBoardView::SetIsPlaying(bool isPlaying) {
  _isAutocompleteAnimationPlaying = isPlaying;
  Cells().SetHighlightsEqualDigits(!isPlaying);
}

void ClassicBoardView::PlaceSolution(CellPosition position) {
  BoardModelCells& cells = Model().Cells();
  cells.SetCell(position, cells.GetCellAnswer(position), PlacedBy::Autocomplete);
}

void ClassicBoardView::ShowDigitCard(CellPosition position, int index) {
  constexpr bool IsShown = true;
  Cells().CellAt(position).PlayAutocompleteAnimation(AnimationDuration, IsShown, index);
  PlaceSolution(position);
}

void ClassicBoardView::HideDigitCards(const AutocompleteSequence& sequence, float duration) {
  constexpr bool IsShown = false;
  constexpr int AnyIndex = 0;
  for (const auto& filledCell : sequence)
    Cells().CellAt(filledCell.CellPosition).PlayAutocompleteAnimation(duration, IsShown, AnyIndex);
}

void ClassicBoardView::PlayWaves(const AutocompleteSequence& sequence) {
  for (const auto& filledCell : sequence)
    Waves().PlayZones(Cells(), filledCell.CellPosition, ToCompletionEvent(filledCell.Type));
}

void ClassicBoardView::PlayAutocompleteAnimation(const AutocompleteSequence& sequence,
                                                 std::function<void()> onComplete) {
  Cells().ClearSelection(DeselectCell, CellModifier::None);
  SetIsPlaying(true);
  const auto finish = [this, onComplete = std::move(onComplete)] {
    SetIsPlaying(false);
    if (onComplete) onComplete();
    Cells().SelectCurrentCell();
  };
  engine::Sequence animation = engine::MakeSequence(*this);
  for (int i = 0; i < sequence.Count(); ++i) {
    const CellPosition position = sequence[i].CellPosition;
    animation.AppendCallback([this, position, i] { ShowDigitCard(position, i); })
        .AppendInterval(AnimationDuration);
  }
  animation.AppendCallback([this, sequence] { HideDigitCards(sequence, AnimationDuration); })
      .AppendInterval(AnimationDuration)
      .AppendCallback([this, sequence] { PlayWaves(sequence); })
      .AppendInterval(Waves().DurationForRow(Model().Config().MaxNumber))
      .AppendCallback(finish);
  _autocompleteAnimation = animation;
}

void ClassicBoardView::PauseAutocompleteAnimation(bool isPaused) {
  if (isPaused)
    _autocompleteAnimation.Pause();
  else
    _autocompleteAnimation.Resume();
}

void ClassicBoardView::ImmediatelyStopAutocompleteAnimation(const AutocompleteSequence& sequence) {
  _autocompleteAnimation.Kill();
  for (const auto& cell : Cells().All()) cell->Animation().StopAnimation();
  SetIsPlaying(false);
  constexpr float AtOnce = 0;
  HideDigitCards(sequence, AtOnce);
  PlaceMissingDigits(sequence);
}

void ClassicBoardView::PlaceMissingDigits(const AutocompleteSequence& sequence) {
  const BoardModelCells& cells = Model().Cells();
  for (const auto& filledCell : sequence) {
    const CellPosition position = filledCell.CellPosition;
    const bool isAlreadyPlaced = cells.GetCell(position) == cells.GetCellAnswer(position);
    if (!isAlreadyPlaced) PlaceSolution(position);
  }
}

}  // namespace game
