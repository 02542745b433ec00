#include "ui/effects/raw_image_utils.h"

#include "engine/draw/picture.h"
#include "engine/draw/renderer.h"
#include "engine/engine.h"

namespace ui {

void RawImageUtils::Describe(engine::Fields& fields) {
  fields("image", _image);
  fields("camera", _camera);
  fields("cameraRoot", _cameraRoot);
  fields("scale", _textureScaleFactor);
}

void RawImageUtils::OnLateUpdate() {
  if (_isRendering) Render();
}

bool RawImageUtils::Render() {
  constexpr int MinimumSize = 4;  // pixels
  if (!_image || !_camera || !_cameraRoot) return false;
  const base::Vec2 size = _image->node().Size() * _textureScaleFactor;
  if (static_cast<int>(size.x) < MinimumSize || static_cast<int>(size.y) < MinimumSize) return false;
  engine::Node* const renderedNodes[] = {_cameraRoot.Get()};
  const engine::View view{.centre = _camera->node().WorldPosition(),
                          .halfHeight = _camera->HalfHeight(),
                          .background = _camera->Background().WithAlpha(0)};
  auto renderedPicture = engine().GetRenderer().DrawToPicture(renderedNodes, view, static_cast<int>(size.x),
                                                              static_cast<int>(size.y));
  if (!renderedPicture) return false;
  _image->SetPicture(renderedPicture.get());
  _picture = std::move(renderedPicture);
  return true;
}

bool RawImageUtils::StartRender() {
  if (!_image || !_cameraRoot) return false;
  const bool wasShown = _cameraRoot->IsSelfActive();
  _cameraRoot->SetActive(true);
  _isRendering = Render();
  if (_isRendering)
    _image->node().SetActive(true);
  else
    _cameraRoot->SetActive(wasShown);
  return _isRendering;
}

void RawImageUtils::StopRender() {
  _isRendering = false;
  _stopDelay.Kill();
  if (_image) _image->node().SetActive(false);
  if (_cameraRoot) _cameraRoot->SetActive(false);
}

bool RawImageUtils::RenderOneFrame() {
  const bool isRendered = StartRender();
  StopRender();
  return isRendered;
}

void RawImageUtils::RenderForSeconds(float seconds, bool isRealtime) {
  StartRender();
  _stopDelay.Kill();
  _stopDelay = After(seconds, [this] { StopRender(); }).SetUnscaled(isRealtime);
}

}  // namespace ui
