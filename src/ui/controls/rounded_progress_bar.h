// A ring that fills, with round ends and a text in its middle.
//
//   _ring->SetProgress(0.25f);                  // and "25%"
//   _ring->SetProgressValue(0.25f);             // only the ring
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
  // back, progress (filled around), start and end (turn around the middle and carry the round ends), value,
  // adjustsFontSize, fontSizeScale
  void Describe(engine::Fields& fields) override;
  void OnCreate() override { SetProgress(0); }

  void SetProgress(float progress);  // 0..1, with the text in percent
  void SetProgress(float progress, std::string_view text);
  void SetProgressValue(float progress);
  void SetTextValue(std::string_view text);
  // After the minimum width of its LayoutElement has changed: everything follows that.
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
