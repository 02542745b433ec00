// Shows a time in minutes and seconds. All digits have the same width, so that the text doesn't move.
#pragma once

#include <string>

#include "engine/canvas/groups.h"
#include "engine/text/text.h"

namespace game {

class SudokuTimerView final : public engine::Component {
 public:
  // Fields: text; optional: transform, layout. The optional ones are widened when the time reaches 100
  // minutes.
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
