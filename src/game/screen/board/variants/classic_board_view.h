// The classic board. For autocomplete, cards with the digits appear one after another and disappear together.
#pragma once

#include "game/screen/board/classic_like_board_view.h"

namespace game {

class ClassicBoardView final : public ClassicLikeBoardView, public IAutocompleteView {
 public:
  void UnInitialize() override;
  IAutocompleteView* Autocomplete() override { return this; }

  bool IsAutocompleteAnimationPlaying() const { return _isAutocompleteAnimationPlaying; }
  void PlayAutocompleteAnimation(const AutocompleteSequence& sequence,
                                 std::function<void()> onComplete) override;
  void PauseAutocompleteAnimation(bool isPaused) override;
  void ImmediatelyStopAutocompleteAnimation(const AutocompleteSequence& sequence) override;

 protected:
  HighlightRules GetHighlightRules() const override {
    return {.HighlightedAreas = HighlightRules::LinesAndBox,
            .AreasCheckedForDuplicates = HighlightRules::LinesAndBox};
  }

 private:
  void SetIsPlaying(bool isPlaying);
  void PlaceSolution(CellPosition position);
  void PlaceMissingDigits(const AutocompleteSequence& sequence);
  void ShowDigitCard(CellPosition position, int index);
  void HideDigitCards(const AutocompleteSequence& sequence, float duration);
  void PlayWaves(const AutocompleteSequence& sequence);

  engine::Tween _autocompleteAnimation;
  bool _isAutocompleteAnimationPlaying = false;
};

}  // namespace game
