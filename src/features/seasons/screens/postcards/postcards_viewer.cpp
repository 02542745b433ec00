#include "features/seasons/screens/postcards/postcards_viewer.h"

#include <algorithm>

namespace seasons {

void PostcardsViewer::Describe(engine::Fields& fields) {
  fields("card", _cardTemplate);
  fields("pager", _pager);
  fields("alphaForSlides", _alphaForSlides);
  fields("alphaForCounters", _alphaForSlidesCounters);
}

void PostcardsViewer::OnCreate() {
  Listen(_pager->Swiped, [this](int, int) { Swiped.Invoke(); });
  Listen(_pager->PageChangeStarted, [this](int index) { OnMoveStarted(index); });
}

PostcardLevelView* PostcardsViewer::Show(std::span<const PostcardStage> stages, int eventStage,
                                         const PostcardTaps& taps, float cardSize) {
  _pager->Content().DestroyChildren();
  _stageViews.clear();
  PostcardLevelView* first = nullptr;
  for (const PostcardStage& stage : stages) {
    const int number = static_cast<int>(_stageViews.size());
    // A stage without a stamp left passes the play on to the next.
    const bool isPlaying = number == eventStage || (number > eventStage && !first);
    PostcardStageView& card = _cardTemplate.Make<PostcardStageView>(_pager->Content());
    PostcardLevelView* tile = card.Initialize(stage, number, isPlaying, taps);
    if (!first) first = tile;
    _stageViews.emplace_back(card);
  }
  ConfigureLayout(cardSize);
  return first;
}

void PostcardsViewer::ConfigureLayout(float cardSize) {
  _pager->Viewport().SetSize({cardSize, cardSize});
  _pager->Remeasure();
  for (const base::Ref<PostcardStageView>& card : _stageViews) card->Resize(cardSize);
  engine::LayoutNow(node());
}

void PostcardsViewer::MoveContentToSlideIndex(int target, bool withAnimation, Beyond beyond) {
  const int count = static_cast<int>(_stageViews.size());
  if (count == 0) return;
  if (_pager->IsMoving()) _pager->Remeasure();  // it comes to rest where it was going
  _isJumping = !withAnimation;
  _pager->GoToPage(beyond == Beyond::Stays ? std::min(target, count - 1) : target % count, !withAnimation);
  _isJumping = false;
}

void PostcardsViewer::OnMoveStarted(int index) {
  int each = 0;
  for (const base::Ref<PostcardStageView>& card : _stageViews) {
    const bool isShown = each++ == index;
    if (_alphaForSlides) card->SetUpAlpha(isShown);
    if (_alphaForSlidesCounters) card->SetupAlphaToCounter(isShown, !_isJumping);
    card->SetupAnimation(isShown);
  }
  OnMove.Invoke(index, !_isJumping);
}

}  // namespace seasons
