// Shows pictures one after another on an image, like the frames of a film.
//
//   <PictureSequence image="#chick" frameRate="12"> <picture value="croco/jump-1"/> … </PictureSequence>
#pragma once

#include <vector>

#include "engine/draw/image.h"

namespace ui {

class PictureSequence final : public engine::Component {
 public:
  // image (none: its node's), frameRate, picture (list), loops, playsWhenShown
  void Describe(engine::Fields& fields) override;
  void OnEnable() override;
  void OnDisable() override { Stop(); }

  void PlaySequence();  // from the first picture
  void Stop() { _sequence.Kill(); }
  base::Signal<int> FrameShown;  // from 0; none is left out, however late a frame of the game is
  base::Signal<> Done;           // the last picture has had its time

 private:
  base::Ref<engine::Image> _image;
  float _frameRate = 30;
  std::vector<engine::Asset<engine::Picture>> _pictures;
  bool _loops = false;
  bool _playsWhenShown = false;
  engine::Sequence _sequence;
};

}  // namespace ui
