#include "game/screen/board/variants/classic_board_view.h"

#include "engine/motion/animate.h"

namespace game {

namespace {
constexpr float AnimationDuration = 0.2f;

// Returns None for types that don't describe a single area.
EventType ToCompletionFlag(AutocompleteType type) {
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

void ClassicBoardView::HideCards(const AutocompleteSequence& sequence, float duration) {
  constexpr bool IsActive = false;
  for (const auto& filledCell : sequence)
    Cells().CellAt(filledCell.CellPosition).PlayAutocompleteAnimation(duration, IsActive, 0);
}

void ClassicBoardView::PlayWaves(const AutocompleteSequence& sequence) const {
  for (const auto& filledCell : sequence)
    Waves().PlayZones(Cells(), filledCell.CellPosition, ToCompletionFlag(filledCell.Type));
}

void ClassicBoardView::PlayAutocompleteAnimation(const AutocompleteSequence& sequence,
                                                 std::function<void()> onComplete) {
  Cells().ClearSelection(true, CellModifier::None);
  SetIsPlaying(true);
  engine::Sequence animation = engine::MakeSequence(*this);
  for (int index = 0; index < sequence.Count(); ++index)
    animation
        .AppendCallback([this, index, position = sequence[index].CellPosition] {
          constexpr bool IsActive = true;
          Cells().CellAt(position).PlayAutocompleteAnimation(AnimationDuration, IsActive, index);
          PlaceSolution(position);
        })
        .AppendInterval(AnimationDuration);
  animation.AppendCallback([this, sequence] { HideCards(sequence, AnimationDuration); })
      .AppendInterval(AnimationDuration)
      .AppendCallback([this, sequence] { PlayWaves(sequence); })
      .AppendInterval(Waves().DurationForRow(Model().Config().MaxNumber))
      .AppendCallback([this, onComplete = std::move(onComplete)] {
        SetIsPlaying(false);
        if (onComplete) onComplete();
        Cells().SelectCurrentCell();
      });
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
  HideCards(sequence, 0);
  const BoardModelCells& cells = Model().Cells();
  for (const auto& filledCell : sequence) {
    const CellPosition position = filledCell.CellPosition;
    if (cells.GetCell(position) != cells.GetCellAnswer(position)) PlaceSolution(position);
  }
}

}  // namespace game
