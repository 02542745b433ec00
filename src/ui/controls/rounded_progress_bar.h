// A progress ring with rounded ends and a label in the middle.
//
//   _ring->SetProgress(0.25f);       // also sets the label to "25%"
//   _ring->SetProgressValue(0.25f);  // only changes the ring
#pragma once

#include <string_view>

#include "engine/scene/component.h"
#include "engine/scene/fields.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

namespace ui {

class RoundedProgressBar final : public engine::Component {
 public:
  // Fields:
  //   back, progress: the whole ring, and the part that fills up
  //   start, end: nodes that rotate around the centre and carry the rounded ends
  //   value: the text
  //   adjustsFontSize, fontSizeScale
  void Describe(engine::Fields& fields) override;
  void OnCreate() override { SetProgress(0); }

  void SetProgress(float progress);  // 0 to 1; shows the percentage as text
  void SetProgress(float progress, std::string_view text);
  void SetProgressValue(float progress);
  void SetTextValue(std::string_view text);

  // Resizes the ring after the minimum width of this node's LayoutElement has changed. Currently unused.
  void UpdateSize();

 private:
  base::Ref<engine::Image> _back;
  base::Ref<engine::Image> _progress;
  base::Ref<engine::Node> _static;
  base::Ref<engine::Node> _dynamic;
  base::Ref<engine::Text> _value;
  bool _isFontSizeAdjusting = false;
  float _fontSizeScale = 0.3f;
};

}  // namespace ui
