// One value in the bar above the board, for example the score, with a label above it.
#pragma once

#include "ui/texts/localized_text.h"

namespace game {

class InGameBarBlock final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override {
    fields("caption", _caption);
    fields("value", _value);
  }
  ui::LocalizedText& Caption() const { return *_caption; }
  ui::LocalizedText& Value() const { return *_value; }
  void SetAlignment(engine::AlignX align) {
    for (const auto& text : {_caption, _value}) text->SetAlign(align, text->GetAlignY());
  }

 private:
  base::Ref<ui::LocalizedText> _caption;
  base::Ref<ui::LocalizedText> _value;
};

}  // namespace game
