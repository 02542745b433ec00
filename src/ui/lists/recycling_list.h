// A scrolling list of any length. It only creates nodes for the rows in and near the visible area, and reuses
// them while the player scrolls.
//
//   <ScrollRectEx content="#rows" horizontal="false" clamped="true"/>
//   <RecyclingList margin="100"> <row value="layouts/awards/year"/> <row value="layouts/awards/cups"/> </…>
//
//   _list->Show({.Count = count, .Fill = [this](engine::Node& row, int index) { … }});
//
// It needs a ScrollView on the same node, whose direction it uses and whose content it resizes. If there is
// also a SnapPager, each row is a page. Lengths are measured in the scroll direction, and positions from the
// top or left edge of the content.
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
  std::function<int(int index)> KindOf;  // the index of the row's template, by default 0
  // Returns the length of a row. By default, a row is as long as its template. With a SnapPager, each row is
  // as long as the view and this function isn't called.
  std::function<float(int index)> LengthOf;
  std::function<void(engine::Node& row)> Created;  // called once for each node, before Fill
  // Called when the node `row` stops showing the content for `index`. Release its pictures here.
  std::function<void(engine::Node& row, int index)> Released;
};

// Where in the view a row should appear. Rows near the ends of the list can't always be scrolled that far.
enum class RowPlace {
  Start,
  Middle,
  MiddleRow  // near the middle, so that the first visible row isn't cut off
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
  void SetPadding(float before, float after);
  base::Signal<> Changed;  // raised after scrolling, and when rows or sizes have changed

  int Count() const { return _rows.Count; }
  // The first and the last row that currently have a node. If there are none, Last() < First().
  int First() const { return _first; }
  int Last() const { return _first + static_cast<int>(_live.size()) - 1; }
  engine::Node* RowAt(int index) const;

  engine::ScrollView& Scroll() const;
  float ContentLength() const { return _length; }
  float ViewLength() const;
  float StartOf(int index) const;
  float LengthOf(int index) const { return StartOf(index + 1) - StartOf(index); }
  float Offset() const;  // how far the list is scrolled
  void SetOffset(float offset);
  float OffsetOf(int index, RowPlace place) const;
  bool IsAt(int index, RowPlace place) const;
  // Scrolls to a row immediately. If the view is resized before the list is scrolled again, the row keeps its
  // position in the view.
  void JumpTo(int index, RowPlace place = RowPlace::Start);
  engine::Tween ScrollTo(int index, RowPlace place, float seconds);

  // Makes room for a row that other code moves across the list. Hides the row `Gap`, and shifts the rows from
  // `First` to `Last` by the distance `By`.
  struct Displacement {
    int Gap = -1;
    int First = 0;
    int Last = -1;
    float By = 0;
  };
  void Displace(const Displacement& displacement);
  // Creates a row from the first template that floats in front of the list. The caller fills, positions and
  // destroys it.
  engine::Node& MakeLooseRow();

 private:
  struct Row {
    base::Ref<engine::Node> node;
    int kind = 0;
  };
  struct Pool {
    std::vector<base::Ref<engine::Node>> spare;
    std::optional<float> length;  // length of the template
  };
  struct Aim {
    int index = 0;
    RowPlace place = RowPlace::Start;
    float offset = 0;
  };

  engine::Axis Along() const;
  int KindOf(int index) const { return _rows.KindOf ? _rows.KindOf(index) : 0; }
  int IndexAt(float distance) const;
  engine::Node& MakeRow(int kind, engine::Node& parent);
  float TemplateLength(int kind);
  void Measure();
  void MoveContent(float offset);
  void Update();
  void ShowRange(int first, int last);
  Row TakeRow(int index);
  void Recycle(const Row& row, int index);
  void Place(engine::Node& row, int index) const;

  std::vector<engine::Template> _templates;
  float _margin = 100;
  base::Vec2 _padding;  // at the start and the end of the list
  bool _centresEnds = false;

  ListRows _rows;
  std::optional<ListRows> _nextRows;  // passed to Show while a row was being filled
  std::vector<float> _starts;         // start of each row, then the end of the last row
  float _length = 0;
  float _measuredView = -1;  // the length of the view for which `_starts` was computed
  std::vector<Pool> _pools;
  std::vector<Row> _live;
  int _first = 0;
  Displacement _displacement;
  std::optional<Aim> _aim;
  bool _isUpdating = false;
};

}  // namespace ui
