// Shows the picture of a medal, with a shimmer animation while it is being loaded.
#pragma once

#include <cstdint>

#include "ui/controls/picture_holder.h"

namespace seasons {

class LiveOpsAwardView final : public engine::Component {
 public:
  // Fields:
  //
  //   holder
  //   band: the moving part of the shimmer animation
  //   glory: optional; shown only together with the picture
  //   animationOffset
  //   setAward: if false, the view does nothing
  void Describe(engine::Fields& fields) override;

  void Show(std::uint32_t awardId);
  void Hide();

 private:
  void OnStateChanged(ui::PictureHolder::State state);
  void MoveShimmerAcrossPicture();

  base::Ref<ui::PictureHolder> _holder;
  base::Ref<engine::Node> _shimmerBand;
  base::Ref<engine::Node> _shownWithPicture;
  float _animationOffset = 20;
  bool _setAward = true;
  engine::Tween _shimmer;
  base::Subscription _stateSubscription;
};

}  // namespace seasons
