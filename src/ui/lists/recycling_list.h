// A list of any length that only creates nodes for the rows in and near the visible area, and reuses them.
//
//   <ScrollRectEx content="#rows" horizontal="false" clamped="true"/>
//   <RecyclingList margin="100"> <row value="layouts/awards/year"/> <row value="layouts/awards/cups"/> </…>
//
//   _list->Show({.Count = count, .Fill = [this](engine::Node& row, int index) { … }});
//
// It needs a ScrollView on the same node. The list has the same direction as the ScrollView, and sets the
// size of its content. If there is also a SnapPager, each row is a page. All lengths are measured along the
// list, and all positions from the top or left edge of the content.
#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "engine/controls/scroll_view.h"
#include "engine/scene/layout.h"

namespace ui {

struct ListRows {
  int Count = 0;
  // `row` may have shown another row before, so set everything that can differ.
  std::function<void(engine::Node& row, int index)> Fill;
  // The other fields are optional.
  std::function<int(int index)> KindOf;  // the index of the template, by default 0
  // By default, a row has the length of its template. This function isn't called if there is a SnapPager.
  std::function<float(int index)> LengthOf;
  std::function<void(engine::Node& row)> Created;  // called once for each node, before Fill
  // Called when a row is no longer shown by its node. Release the pictures of the row here.
  std::function<void(engine::Node& row, int index)> Released;
};

// The position of a row in the view. Near the ends of the list, it may not be possible.
enum class RowPlace {
  Start,
  Middle,
  MiddleRow  // near the middle, so that the view begins with a whole row
};

class RecyclingList final : public engine::Component {
 public:
  // Fields: row (templates, one for each kind), margin (how far beyond the view rows are kept), before and
  // after (paddings), centresEnds (chooses paddings that allow the first and the last row to be in the
  // middle)
  void Describe(engine::Fields& fields) override;
  void OnCreate() override;
  void OnEnable() override { Update(); }
  void OnRectChanged() override { Update(); }

  void Show(ListRows rows);  // keeps the scroll position; may be called by Fill
  void Refill();             // updates the contents of the same rows
  void Release();            // removes all rows until the next Show
  void SetPadding(float before, float after);
  base::Signal<> Changed;  // raised after scrolling and after a change of rows or sizes

  int Count() const { return _rows.Count; }
  // The first and the last row that have a node. If there are none, Last() < First().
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
  // The row keeps this position if the size of the view changes before the list is scrolled again.
  void JumpTo(int index, RowPlace place = RowPlace::Start);
  engine::Tween ScrollTo(int index, RowPlace place, float seconds);

  // Makes space for a row that other code moves over the list: hides the row `Gap` and moves the rows from
  // `First` to `Last` by the distance `By`.
  struct Displacement {
    int Gap = -1;
    int First = 0;
    int Last = -1;
    float By = 0;
  };
  void Displace(const Displacement& displacement);
  // Creates a node of the first kind in the view, in front of the list. The caller fills, places and destroys
  // it.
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
  base::Vec2 _padding;  // before the first and after the last row
  bool _centresEnds = false;

  ListRows _rows;
  std::optional<ListRows> _nextRows;  // passed to Show while a row was being filled
  std::vector<float> _starts;         // of all rows, then the end of the last one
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
