// Renders the nodes below `cameraRoot` with a separate camera and shows the result in an image, so that an
// animated effect can be drawn between the elements of a window.
//
//   _effect->RenderForSeconds(2.5f, true);
#pragma once

#include "engine/draw/camera.h"
#include "engine/draw/image.h"

namespace ui {

class RawImageUtils final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: image, camera, cameraRoot, scale
  void OnLateUpdate() override;

  // RenderOneFrame and StartRender return false if nothing could be rendered, for example because the image
  // is too small.
  bool RenderOneFrame();
  bool StartRender();
  void StopRender();
  void RenderForSeconds(float seconds, bool isRealtime);

 private:
  bool Render();

  base::Ref<engine::Image> _image;
  base::Ref<engine::Camera> _camera;
  base::Ref<engine::Node> _cameraRoot;
  float _textureScaleFactor = 1;  // pixels per unit of the image's size
  std::shared_ptr<engine::Picture> _picture;
  bool _isRendering = false;
  engine::Tween _stopDelay;
};

}  // namespace ui
