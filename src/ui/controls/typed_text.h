// A text field that is edited with on-screen keys. It is only used on debug screens, because the engine
// doesn't support text input from a keyboard.
#pragma once

#include "engine/input/pointer.h"
#include "engine/scene/layout.h"
#include "engine/text/text.h"

namespace ui {

class ScreenKeys;

// Tapping this text shows the on-screen keys.
class TypedText final : public engine::Component, public engine::IPointerClick {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: label, keys
  void OnPointerClick(engine::Pointer&) override;
  const std::string& Text() const { return _label->GetText(); }
  void SetText(std::string_view text) { _label->SetText(text); }

 private:
  base::Ref<engine::Text> _label;
  base::Ref<ScreenKeys> _keys;
};

class ScreenKeys final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: key (a template)
  void OnCreate() override;
  void Edit(TypedText& text);

 private:
  void AddCharacterKeys();
  void AddEditingKeys();
  void AddKey(const std::string& label, float column, std::size_t row, float width,
              std::function<void()> onClick);
  void Type(char character) { _editedText->SetText(_editedText->Text() + character); }

  engine::Template _keyTemplate;
  base::Ref<TypedText> _editedText;
};

}  // namespace ui
