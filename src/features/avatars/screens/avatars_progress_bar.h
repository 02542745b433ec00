// A progress bar that fills from left to right, or a ring that fills clockwise.
#pragma once

#include <algorithm>

#include "engine/draw/image.h"
#include "engine/scene/fields.h"
#include "engine/scene/node.h"

namespace avatars {

class AvatarsProgressBar final : public engine::Component {
 public:
  // Fields: line (of a bar), ring
  void Describe(engine::Fields& fields) override {
    fields.Optional("line", _progressLine);
    fields.Optional("ring", _ring);
  }
  void SetProgress(float progress) {
    _progress = std::min(progress, 1.0f);
    if (_progressLine) _progressLine->SetAnchors({{0, 0}, {_progress, 1}});
    if (_ring) _ring->SetFillAmount(_progress);
  }
  float Progress() const { return _progress; }

 private:
  base::Ref<engine::Node> _progressLine;
  base::Ref<engine::Image> _ring;
  float _progress = 0;
};

}  // namespace avatars
