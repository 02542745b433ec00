#include "ui/controls/typed_text.h"

#include "base/text.h"
#include "engine/controls/button.h"

namespace ui {

namespace {
constexpr std::array<std::string_view, 6> KeyRows{"0123456789+-*", "ABCDEFGHIJKLM", "NOPQRSTUVWXYZ",
                                                  "abcdefghijklm", "nopqrstuvwxyz", "/=."};
constexpr float KeysPerRow = 13;
}  // namespace

void TypedText::Describe(engine::Fields& fields) {
  fields("label", _label);
  fields("keys", _keys);
}

void TypedText::OnPointerClick(engine::Pointer&) {
  _keys->Edit(*this);
}

void ScreenKeys::Describe(engine::Fields& fields) {
  fields("key", _keyTemplate);
}

void ScreenKeys::OnCreate() {
  int row = 0;
  for (const std::string_view keys : KeyRows) {
    float column = 0;
    for (const char key : keys) AddKey({key}, column++, row, 1, [this, key] { Type(key); });
    ++row;
  }
  --row;
  AddKey("Space", 3, row, 2, [this] { Type(' '); });
  AddKey("Line", 5, row, 2, [this] { Type('\n'); });
  AddKey("Erase", 7, row, 2, [this] {
    const std::u32string text = base::ToCodePoints(_editedText->Text());
    _editedText->SetText(base::ToUtf8(text.substr(0, text.size() - 1)));
  });
  AddKey("Clear", 9, row, 2, [this] { _editedText->SetText({}); });
  AddKey("Done", 11, row, 2, [this] { node().SetActive(false); });
}

void ScreenKeys::AddKey(const std::string& label, float column, int row, float width,
                        std::function<void()> action) {
  constexpr float KeyHeight = 1.0f / KeyRows.size();
  engine::Node& key = _keyTemplate.Make(node());
  key.SetName("key_" + label);
  const float top = 1 - static_cast<float>(row) * KeyHeight;
  key.SetAnchors({{column / KeysPerRow, top - KeyHeight}, {(column + width) / KeysPerRow, top}});
  key.GetInChildren<engine::Text>()->SetText(label);
  Listen(key.Get<engine::Button>()->Clicked, std::move(action));
}

void ScreenKeys::Edit(TypedText& text) {
  _editedText = text;
  node().SetActive(true);
}

}  // namespace ui
