// A medal of the awards. Its outline shimmers until the picture has come, and says so when it doesn't.
#pragma once

#include <cstdint>

#include "ui/packs/picture_holder.h"

namespace seasons {

class LiveOpsAwardView final : public engine::Component {
 public:
  // holder, band (of the shimmer), glory (shown only with the medal; may be left out), animationOffset,
  // setAward (off: the view is not used)
  void Describe(engine::Fields& fields) override;

  void Show(std::uint32_t awardId);
  void Hide();

 private:
  void OnStateChanged(ui::PictureHolder::State state);

  base::Ref<ui::PictureHolder> _holder;
  base::Ref<engine::Node> _band;
  base::Ref<engine::Node> _glory;
  float _animationOffset = 20;
  bool _setAward = true;
  engine::Tween _shimmer;
  base::Subscription _stateChanged;
};

}  // namespace seasons
