#include "ui/controls/typed_text.h"

#include "base/text.h"
#include "engine/controls/button.h"

namespace ui {

namespace {
constexpr std::array<std::string_view, 6> KeyRows{"0123456789+-*", "ABCDEFGHIJKLM", "NOPQRSTUVWXYZ",
                                                  "abcdefghijklm", "nopqrstuvwxyz", "/=."};
constexpr float KeysPerRow = KeyRows[0].size();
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
  AddCharacterKeys();
  AddEditingKeys();
}

void ScreenKeys::AddCharacterKeys() {
  constexpr float KeyWidth = 1;
  for (std::size_t row = 0; row < KeyRows.size(); ++row) {
    float column = 0;
    for (const char character : KeyRows[row]) {
      AddKey({character}, column, row, KeyWidth, [this, character] { Type(character); });
      ++column;
    }
  }
}

void ScreenKeys::AddEditingKeys() {
  float column = static_cast<float>(KeyRows.back().size());
  const auto addWideKey = [this, &column](const char* label, std::function<void()> onClick) {
    constexpr float WideKeyWidth = 2;
    AddKey(label, column, KeyRows.size() - 1, WideKeyWidth, std::move(onClick));
    column += WideKeyWidth;
  };
  addWideKey("Space", [this] { Type(' '); });
  addWideKey("Line", [this] { Type('\n'); });
  addWideKey("Erase", [this] {
    const std::u32string text = base::ToCodePoints(_editedText->Text());
    _editedText->SetText(base::ToUtf8(text.substr(0, text.size() - 1)));
  });
  addWideKey("Clear", [this] { _editedText->SetText({}); });
  addWideKey("Done", [this] { node().SetActive(false); });
}

void ScreenKeys::AddKey(const std::string& label, float column, std::size_t row, float width,
                        std::function<void()> onClick) {
  constexpr float KeyHeight = 1.0f / KeyRows.size();
  engine::Node& key = _keyTemplate.Make(node());
  key.SetName("key_" + label);
  const float top = 1 - static_cast<float>(row) * KeyHeight;
  key.SetAnchors({{column / KeysPerRow, top - KeyHeight}, {(column + width) / KeysPerRow, top}});
  key.GetInChildren<engine::Text>()->SetText(label);
  Listen(key.Get<engine::Button>()->Clicked, std::move(onClick));
}

void ScreenKeys::Edit(TypedText& text) {
  _editedText = text;
  node().SetActive(true);
}

}  // namespace ui
