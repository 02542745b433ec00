#include "game/screen/board/variants/classic_board_view.h"

#include "engine/motion/animate.h"

namespace game {

namespace {
constexpr float AnimationDuration = 0.2f;

// Returns None for types that don't describe a single area.
EventType CompletedBy(AutocompleteType type) {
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
  Cells().SetComparesDigits(!isPlaying);
}

void ClassicBoardView::EnterAnswer(CellPosition at) {
  BoardModelCells& cells = Model().Cells();
  cells.SetCell(at, cells.GetCellAnswer(at), PlacedBy::Autocomplete);
}

void ClassicBoardView::HideCards(const AutocompleteSequence& sequence, float duration) {
  for (const auto& item : sequence)
    Cells().At(item.CellPosition).PlayAutocompleteAnimation(duration, false, 0);
}

void ClassicBoardView::PlayWaves(const AutocompleteSequence& sequence) const {
  for (const auto& item : sequence) Waves().PlayZones(Cells(), item.CellPosition, CompletedBy(item.Type));
}

void ClassicBoardView::PlayAutocompleteAnimation(const AutocompleteSequence& sequence,
                                                 std::function<void()> onComplete) {
  Cells().ClearSelection(true, CellModifier::None);
  SetIsPlaying(true);
  engine::Sequence animation = engine::MakeSequence(*this);
  for (int i = 0; i < sequence.Count(); ++i)
    animation
        .AppendCallback([this, i, at = sequence[i].CellPosition] {
          Cells().At(at).PlayAutocompleteAnimation(AnimationDuration, true, i);
          EnterAnswer(at);
        })
        .AppendInterval(AnimationDuration);
  animation.AppendCallback([this, sequence] { HideCards(sequence, AnimationDuration); })
      .AppendInterval(AnimationDuration)
      .AppendCallback([this, sequence] { PlayWaves(sequence); })
      .AppendInterval(Waves().Length(Model().Config().MaxNumber))
      .AppendCallback([this, onComplete = std::move(onComplete)] {
        SetIsPlaying(false);
        if (onComplete) onComplete();
        Cells().SelectCurrentCell();
      });
  _autocompleteAnimation = animation;
}

void ClassicBoardView::PauseAutocompleteAnimation(bool isPaused) {
  isPaused ? _autocompleteAnimation.Pause() : _autocompleteAnimation.Resume();
}

void ClassicBoardView::ImmediatelyStopAutocompleteAnimation(const AutocompleteSequence& sequence) {
  _autocompleteAnimation.Kill();
  for (const auto& cell : Cells().All()) cell->Animation().StopAnimation();
  SetIsPlaying(false);
  HideCards(sequence, 0);
  for (const auto& item : sequence)
    if (const CellPosition at = item.CellPosition;
        Model().Cells().GetCell(at) != Model().Cells().GetCellAnswer(at))
      EnterAnswer(at);
}

}  // namespace game
