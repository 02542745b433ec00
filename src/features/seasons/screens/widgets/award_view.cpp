#include "features/seasons/screens/widgets/award_view.h"

#include "engine/motion/animate.h"
#include "features/awards/awards_manager.h"

namespace seasons {

void LiveOpsAwardView::Describe(engine::Fields& fields) {
  fields("holder", _holder);
  fields("band", _shimmerBand);
  fields.Optional("glory", _shownWithPicture);
  fields("animationOffset", _animationOffset);
  fields("setAward", _setAward);
}

void LiveOpsAwardView::Show(std::uint32_t awardId) {
  if (!_setAward) return;
  _stateSubscription = _holder->StateChanged.Subscribe([this](auto state) { OnStateChanged(state); });
  if (auto* manager = awards::AwardsManager::Instance())
    _holder->Load(manager->SpriteRequest(awardId, awards::AwardResourceType::Thumbnail));
}

void LiveOpsAwardView::Hide() {
  if (_setAward) _holder->Clear();
}

void LiveOpsAwardView::OnStateChanged(ui::PictureHolder::State state) {
  if (_shownWithPicture) _shownWithPicture->SetActive(state == ui::PictureHolder::State::Shown);
  _shimmer.Kill();
  if (state == ui::PictureHolder::State::Loading) MoveShimmerAcrossPicture();
}

void LiveOpsAwardView::MoveShimmerAcrossPicture() {
  // The bright band of the shimmer is tilted by 15 degrees.
  constexpr float BandLengthPerPictureHeight = 3.8637033f;  // 1 / sin(15 degrees)
  constexpr float DistancePerPictureHeight = 0.9659258f;    // cos(15 degrees)
  const float pictureHeight = _holder->GetImage().node().Size().y;
  const float distance = pictureHeight * DistancePerPictureHeight;
  const float bandLength = pictureHeight * BandLengthPerPictureHeight + _animationOffset;
  _shimmerBand->SetSize(engine::Axis::Vertical, bandLength);
  _shimmerBand->SetX(-distance);
  _shimmer = engine::MoveXTo(*_shimmerBand, distance, 1).SetLoops(-1).SetUnscaled();
}

}  // namespace seasons
