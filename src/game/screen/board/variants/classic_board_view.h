// The classic board, which can fill its last cells by itself: one after another they rise with their digits,
// sink together, and what they completed lights up.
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
  HighlightRules Highlighting() const override {
    return {.Areas = HighlightRules::LinesAndBox, .Duplicates = HighlightRules::LinesAndBox};
  }

 private:
  void SetIsPlaying(bool isPlaying);
  void SetAnswer(CellPosition at);
  void Lower(const AutocompleteSequence& sequence, float duration);
  void PlayWaves(const AutocompleteSequence& sequence) const;

  engine::Tween _autocompleteAnimation;
  bool _isAutocompleteAnimationPlaying = false;
};

}  // namespace game
