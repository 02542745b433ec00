// The notes of a cell: small digits in a square grid. They are a single text, with invisible characters in
// place of missing notes.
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
  float TopPadding = 0;                   // in layout units; a cell is about 1 high
  float LineSpacing = 0;                  // 0 keeps the spacing of the layout
  float CharSpacing = 3;                  // distance between notes in a row, in the same unit as `FontSize`
  void Describe(engine::Fields& fields);  // Fields: fontSize, topPadding, lineSpacing, charSpacing
};

// A set of notes is an `int` in which bit d stands for the digit d.
class EditsView : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: text
  // If `noteStyle` is null, the text keeps the font size of its layout, or gets a smaller one if there are
  // more than nine digits.
  void Initialize(int digitCount, const CellEditConfig* noteStyle);

  void Change(int notes);
  void Clear() { Change(0); }
  void Highlight(int digit);  // works even if the note is added later
  void ClearHighlighting();

  void SetColours(base::Colour normalColour, base::Colour highlightColour);
  void SetFontSize(float size) { _text->SetSize(size); }
  void SetVisible(bool isVisible) { _text->SetVisible(isVisible); }

  void OnLateUpdate() override;

 protected:
  // The formatting tags that set the distances between notes.
  struct GridTags {
    std::string BeforeFirstNote;
    std::string AfterFirstNote;
    std::string LineStart;  // for all lines except the first
  };
  virtual GridTags GetGridTags() const;

  int MaxValue() const { return _digitCount; }
  int NotesPerLine() const { return _notesPerLine; }
  float CharSpacing() const { return _charSpacing; }

 private:
  void ApplyConfig(const CellEditConfig& noteStyle);
  void Render();

  base::Ref<engine::Text> _text;
  std::string _highlightTag;
  float _charSpacing = 3;
  int _digitCount = 9;
  int _notesPerLine = 3;
  int _visibleNotes = 0;
  int _highlightedNotes = 0;
  bool _needsUpdate = false;
};

}  // namespace game
