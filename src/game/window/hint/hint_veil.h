// A dark overlay for explained hints. It has rectangular openings ("windows") for the parts of the screen
// that are being explained. Each opening covers the area of a node, and follows it when the node is moved or
// resized.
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
  std::vector<base::Rect> FindOpenings() const;
  bool IsOpen(base::Vec2 point) const;
  void AddDarkRow(engine::Mesh& mesh, const std::vector<float>& columns, float bottom, float top) const;

  std::vector<base::Ref<engine::Node>> _windows;
  std::vector<base::Rect> _drawnOpenings;
};

}  // namespace game
