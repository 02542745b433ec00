// Shows in an image what another camera sees, as it moves: effects and scenes that stand between flat things.
// The camera shows its root's subtree and nothing else.
//
//   _effect->RenderForSeconds(2.5f, true);
#pragma once

#include "engine/draw/camera.h"
#include "engine/draw/image.h"

namespace ui {

class RawImageUtils final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // image, camera, cameraRoot, scale
  void OnLateUpdate() override;

  // False where the image is too small to show anything.
  bool RenderOneFrame();
  bool StartRender();
  void StopRender();
  void RenderForSeconds(float seconds, bool isRealtime);

 private:
  bool Render();

  base::Ref<engine::Image> _image;
  base::Ref<engine::Camera> _camera;
  base::Ref<engine::Node> _cameraRoot;
  float _textureScaleFactor = 1;  // pixels for each unit of the image
  std::shared_ptr<engine::Picture> _picture;
  bool _isRendering = false;
  engine::Tween _stop;
};

}  // namespace ui
