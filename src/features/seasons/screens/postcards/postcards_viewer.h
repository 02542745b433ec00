// The postcards side by side, one of them in the middle.
#pragma once

#include <span>

#include "engine/controls/snap_pager.h"
#include "features/seasons/screens/postcards/postcard_stage_view.h"

namespace seasons {

class PostcardsViewer final : public engine::Component {
 public:
  // card (a template), pager, alphaForSlides (the other cards are dimmed), alphaForCounters (their counters
  // fade)
  void Describe(engine::Fields& fields) override;
  void OnCreate() override;

  // Makes the cards anew, and answers the stamp to choose first, or none.
  PostcardLevelView* Show(std::span<const PostcardStage> stages, int eventStage, const PostcardTaps& taps,
                          float cardSize);
  void ConfigureLayout(float cardSize);
  void SetCanSwipe(bool canSwipe) { _pager->canSwipe = canSwipe; }

  enum class Beyond { Wraps, Stays };  // what a move does that would pass the last card
  void MoveContentToSlideIndex(int target, bool withAnimation, Beyond beyond = Beyond::Wraps);
  int SelectedSlideIndex() const { return _pager->Page(); }
  const std::vector<base::Ref<PostcardStageView>>& StageViews() const { return _stageViews; }

  base::Signal<int, bool> OnMove;  // to which card, and whether it is animated
  base::Signal<> Swiped;           // to another card

 private:
  void OnMoveStarted(int index);

  engine::Template _cardTemplate;
  base::Ref<engine::SnapPager> _pager;
  bool _alphaForSlides = false;
  bool _alphaForSlidesCounters = false;
  std::vector<base::Ref<PostcardStageView>> _stageViews;
  bool _isJumping = false;
};

}  // namespace seasons
