// Darkens the whole screen and leaves windows where an explanation looks. The windows are nodes that may move
// and grow; the veil follows them.
#pragma once

#include <vector>

#include "engine/draw/graphic.h"

namespace game {

class HintVeil final : public engine::Graphic {
 public:
  HintVeil() { _isTarget = true; }
  void OnFollow() override;
  void BuildMesh(engine::Mesh& mesh) override;

  void AddWindow(engine::Node& window) { _windows.emplace_back(window); }
  void ClearWindows() { _windows.clear(); }

 private:
  std::vector<base::Rect> Openings() const;

  std::vector<base::Ref<engine::Node>> _windows;
  std::vector<base::Rect> _drawn;
};

}  // namespace game
