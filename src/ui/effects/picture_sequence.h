// Plays a frame-by-frame animation: shows a series of pictures in an image, one after another.
//
//   <PictureSequence image="#chick" frameRate="12"> <picture value="croco/jump-1"/> … </PictureSequence>
#pragma once

#include <vector>

#include "engine/draw/image.h"

namespace ui {

class PictureSequence final : public engine::Component {
 public:
  // Fields: image (by default the one on this node), frameRate, picture (list), loops, playsWhenShown
  void Describe(engine::Fields& fields) override;
  void OnEnable() override;
  void OnDisable() override { Stop(); }

  void PlaySequence();  // starts with the first picture
  void Stop() { _sequence.Kill(); }
  base::Signal<int> FrameShown;  // the index of the picture; none is skipped, even if the game is slow
  base::Signal<> Done;           // raised after the last picture has been shown for its full time

 private:
  base::Ref<engine::Image> _image;
  float _frameRate = 30;
  std::vector<engine::Asset<engine::Picture>> _pictures;
  bool _loops = false;
  bool _playsWhenShown = false;
  engine::Sequence _sequence;
};

}  // namespace ui
