// Play time as minutes and seconds. It changes every second of every game, so its digits are written in
// place, and they are equally wide, so that nothing moves.
#pragma once

#include <string>

#include "engine/canvas/groups.h"
#include "engine/text/text.h"

namespace game {

class SudokuTimerView final : public engine::Component {
 public:
  // text; for hours of play, if the layout wants it: transform (grows with the digits) and layout (asks for
  // more room)
  void Describe(engine::Fields& fields) override;
  void OnCreate() override { InitRef(); }

  void SetTime(int seconds);

 private:
  void InitRef();
  void UpdateLayout(std::size_t digitsInMinutes);

  base::Ref<engine::Text> _timeText;
  base::Ref<engine::Node> _transform;
  base::Ref<engine::LayoutElement> _layout;

  bool _isInited = false;
  std::string _text;
  float _initialTextWidth = 0;
  float _initialWidth = 0;
};

}  // namespace game
