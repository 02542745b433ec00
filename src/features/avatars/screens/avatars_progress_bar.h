// A progress bar that fills from left to right.
#pragma once

#include <algorithm>

#include "engine/scene/fields.h"
#include "engine/scene/node.h"

namespace avatars {

class AvatarsProgressBar final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override { fields("line", _progressLine); }
  void SetProgress(float progress) {
    _progress = std::min(progress, 1.0f);
    _progressLine->SetAnchors({{0, 0}, {_progress, 1}});
  }
  float Progress() const { return _progress; }

 private:
  base::Ref<engine::Node> _progressLine;
  float _progress = 0;
};

}  // namespace avatars
