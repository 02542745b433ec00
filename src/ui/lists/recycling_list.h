// A scrolling list of any length. It only creates nodes for the rows in and near the visible area, and reuses
// them while the player scrolls.
//
//   <ScrollRectEx content="#rows" horizontal="false" clamped="true"/>
//   <RecyclingList margin="100"> <row value="layouts/awards/year"/> <row value="layouts/awards/cups"/> </…>
//
//   _list->Show({.Count = count, .Fill = [this](engine::Node& row, int index) { … }});
//
// It needs a ScrollView on the same node, which determines the scroll direction. If there is also a
// SnapPager, each row is a page.
#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "engine/controls/scroll_view.h"
#include "engine/scene/layout.h"

namespace ui {

struct ListRows {
  int Count = 0;
  // Fills the node `row` with the content for `index`. The node may have shown another index before, so set
  // everything that can differ.
  std::function<void(engine::Node& row, int index)> Fill;
  // The functions below are optional.
  std::function<int(int index)> TemplateIndexOf;  // the index of the row's template, by default 0
  // Returns the length of a row, by default that of its template. Not called with a SnapPager, where each row
  // is as long as the view.
  std::function<float(int index)> RowLength;
  std::function<void(engine::Node& row)> OnRowCreated;  // called once for each node, before Fill
  // Called when the node `row` stops showing the content for `index`. Release its pictures here.
  std::function<void(engine::Node& row, int index)> OnRowReleased;
  // Makes the rows slightly longer or shorter, so that the view shows a whole number of them.
  bool FitsRows = false;
};

// Where in the view a row should appear. Rows near the ends of the list can't always get there.
enum class RowAlignment {
  Start,
  Centre,
  NearCentre  // near the middle, so that the first visible row isn't cut off
};

class RecyclingList final : public engine::Component {
 public:
  // Fields:
  //   row: the templates, one for each kind of row
  //   margin: how far outside the visible area rows are kept
  //   before, after: padding at the ends of the list
  //   centresEnds: chooses the padding so that the first and the last row can be scrolled to the middle
  void Describe(engine::Fields& fields) override;
  void OnCreate() override;
  void OnEnable() override { Update(); }
  void OnRectChanged() override { Update(); }

  void Show(ListRows rows);  // keeps the scroll position; may be called by Fill
  void Refill();             // fills the current rows again
  void Release();            // removes all rows until the next Show
  void SetPadding(float startPadding, float endPadding);
  base::Signal<> Changed;  // raised after scrolling, and when rows or sizes have changed

  int Count() const { return _rows.Count; }
  // The first and the last row that currently have a node. If there are none, LastShown() < FirstShown().
  int FirstShown() const { return _firstShown; }
  int LastShown() const { return _firstShown + static_cast<int>(_liveRows.size()) - 1; }
  engine::Node* RowAt(int index) const;

  engine::ScrollView& Scroll() const;
  float ContentLength() const { return _contentLength; }
  float ViewLength() const;
  float RowStart(int index) const;
  float RowLength(int index) const { return RowStart(index + 1) - RowStart(index); }
  float ScrollOffset() const;  // how far the list is scrolled
  void SetScrollOffset(float offset);
  float OffsetToShow(int index, RowAlignment alignment) const;
  bool IsScrolledTo(int index, RowAlignment alignment) const;
  // Scrolls to a row immediately. The row stays there if the view is resized.
  void JumpTo(int index, RowAlignment alignment = RowAlignment::Start);
  engine::Tween ScrollTo(int index, RowAlignment alignment, float seconds);

  // A gap for a row that is animated separately: `HiddenRow` is hidden, and the rows from `First` to `Last`
  // are shifted by `Distance`.
  struct RowShift {
    int HiddenRow = -1;
    int First = 0;
    int Last = -1;
    float Distance = 0;
  };
  void ShiftRows(const RowShift& shift);
  // Creates a row that floats in front of the list. The caller fills, positions and destroys it.
  engine::Node& CreateFloatingRow();

 private:
  struct LiveRow {
    base::Ref<engine::Node> node;
    int templateIndex = 0;
  };
  struct RowPool {
    std::vector<base::Ref<engine::Node>> unusedRows;
    std::optional<float> length;  // length of the template
  };
  struct JumpTarget {
    int index = 0;
    RowAlignment alignment = RowAlignment::Start;
    float offset = 0;
  };

  engine::Axis ScrollAxis() const;
  int GetTemplateIndex(int index) const { return _rows.TemplateIndexOf ? _rows.TemplateIndexOf(index) : 0; }
  int FindRowAt(float position) const;
  engine::Node& CreateRow(int templateIndex, engine::Node& parent);
  float GetTemplateLength(int templateIndex);
  float FitIntoView(float rowLength) const;
  float MeasureRow(int index);
  float GetPaddingToCentre(int index);  // the space before or after the row if it is centred in the view
  void MeasureRows();
  void ResizeContent();
  void MoveContent(float offset);
  void Update();
  void ShowRowsNearView();
  void ShowReplacementFromCallback();
  void ShowRange(int first, int last);
  void RecycleRowsOutside(int first, int last);
  void RecycleAllRows() { ShowRange(0, -1); }
  LiveRow AddRow(int index);
  void RecycleRow(const LiveRow& row, int index);
  void PositionRow(engine::Node& row, int index) const;
  void PositionRows() const;

  std::vector<engine::Template> _templates;
  float _loadMargin = 100;
  float _startPadding = 0;
  float _endPadding = 0;
  bool _centresEnds = false;

  ListRows _rows;
  // Set if a callback such as Fill calls Show or Release during an update. Replaces `_rows` afterwards.
  std::optional<ListRows> _replacementFromCallback;
  std::vector<float> _rowStarts;  // start of each row, then the end of the last row
  float _contentLength = 0;
  float _measuredViewLength = -1;  // the length of the view when `_rowStarts` was computed
  std::vector<RowPool> _pools;
  std::vector<LiveRow> _liveRows;
  int _firstShown = 0;
  RowShift _shift;
  std::optional<JumpTarget> _jumpTarget;
  bool _isUpdating = false;
};

}  // namespace ui
