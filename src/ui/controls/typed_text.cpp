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
    for (const char key : keys) {
      AddKey({key}, column, row, 1, [this, key] { Type(key); });
      ++column;
    }
    ++row;
  }
  const auto addWideKey = [this, lastRow = row - 1](const char* label, float column,
                                                    std::function<void()> action) {
    constexpr float WideKeyWidth = 2;
    AddKey(label, column, lastRow, WideKeyWidth, std::move(action));
  };
  addWideKey("Space", 3, [this] { Type(' '); });
  addWideKey("Line", 5, [this] { Type('\n'); });
  addWideKey("Erase", 7, [this] {
    const std::u32string text = base::ToCodePoints(_editedText->Text());
    _editedText->SetText(base::ToUtf8(text.substr(0, text.size() - 1)));
  });
  addWideKey("Clear", 9, [this] { _editedText->SetText({}); });
  addWideKey("Done", 11, [this] { node().SetActive(false); });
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
