// The notes of a cell: small digits in a square grid, all of them one text. A note that is not there is
// written as a character that nobody sees, so the others keep their places. Whatever changes in a frame is
// written once, at its end.
//
//   <Text align="center capline" lineSpacing="-22.8"/>
//   <EditsView text="#notes"/>
#pragma once

#include "engine/scene/component.h"
#include "engine/scene/fields.h"
#include "engine/text/text.h"

namespace game {

struct CellEditConfig {
  float FontSize = 0;
  float TopPadding = 0;                   // in the units of the cell
  float LineSpacing = 0;                  // 0: that of the layout
  float CharSpacing = 3;                  // from note to note, in font units
  void Describe(engine::Fields& fields);  // fontSize, topPadding, lineSpacing, charSpacing
};

// In sets of notes bit d stands for the digit d.
class EditsView : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // text
  // Without a config the text keeps the size of its layout, less where there are more than nine.
  void Initialize(int maxValue, const CellEditConfig* config);

  void Change(int bits);
  void Clear() { Change(0); }
  void Highlight(int number);  // also one that is not there yet
  void ClearHighlighting();

  void SetColours(base::Colour ordinary, base::Colour highlighted);
  void SetFontSize(float size) { _text->SetSize(size); }
  void SetVisible(bool isVisible) { _text->SetVisible(isVisible); }

  void OnLateUpdate() override;

 protected:
  // The tags and breaks before each note.
  virtual void WritePattern(std::vector<std::string>& before) const;
  // For those who change it later; the notes follow when the next of them changes.
  void ForgetPattern() { _before.clear(); }
  void BreakLines(std::vector<std::string>& before, std::string_view lineStart) const;

  int MaxValue() const { return _maxValue; }
  int Sqrt() const { return _sqrt; }  // notes in a line
  float CharSpacing() const { return _charSpacing; }

 private:
  void Render();

  base::Ref<engine::Text> _text;
  std::string _highlightTag;
  std::vector<std::string> _before;
  float _charSpacing = 3;
  int _maxValue = 9;
  int _sqrt = 3;
  int _visible = 0;
  int _highlighted = 0;
  bool _render = false;
};

// Leaves the upper edge of a killer cell to the sum of its cage.
class KillerEditView final : public EditsView {
 protected:
  void WritePattern(std::vector<std::string>& before) const override;
};

// Leaves room for the mark of an even cell.
class EvenOddEditsView final : public EditsView {
 public:
  bool IsEven() const { return _isEven; }
  void SetIsEven(bool isEven);

 protected:
  void WritePattern(std::vector<std::string>& before) const override;

 private:
  bool _isEven = false;
};

}  // namespace game
