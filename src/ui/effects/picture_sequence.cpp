#include "ui/effects/picture_sequence.h"

#include <algorithm>

#include "engine/motion/animate.h"

namespace ui {

void PictureSequence::Describe(engine::Fields& fields) {
  fields.Optional("image", _image);
  fields("frameRate", _frameRate);
  fields("picture", _pictures);
  fields("loops", _loops);
  fields("playsWhenShown", _playsWhenShown);
}

void PictureSequence::OnEnable() {
  if (_playsWhenShown) PlaySequence();
}

void PictureSequence::PlaySequence() {
  Stop();
  constexpr float MinimumFrameRate = 0.01f;
  const float secondsPerFrame = 1 / std::max(_frameRate, MinimumFrameRate);
  _sequence = engine::MakeSequence(*this);
  for (std::size_t frame = 0; frame < _pictures.size(); ++frame) {
    _sequence.AppendCallback([this, frame] {
      if (auto* image = _image ? _image.Get() : node().Get<engine::Image>())
        image->SetPicture(_pictures[frame]);
      FrameShown.Invoke(static_cast<int>(frame));
    });
    _sequence.AppendInterval(secondsPerFrame);
  }
  if (_loops && !_pictures.empty()) _sequence.SetLoops(-1);
  _sequence.OnComplete([this] { Done.Invoke(); });
}

}  // namespace ui
