// The components that lay out a screen. LayoutElement requests a size for its node. Row, Column and Grid
// arrange their child nodes. SizeFitter resizes its node to fit the content.
//
//   <node name="buttons" anchors="bottom fill">
//     <Row spacing="8" align="center middle" expandWidth="true"/>
//     <node name="play"> <LayoutElement preferred="120 44"/> … </node>
//   </node>
#pragma once

#include "engine/canvas/layout_system.h"
#include "engine/scene/fields.h"

namespace engine {

class LayoutElement final : public Component, public ILayoutElement {
 public:
  // Fields: min, preferred, flexible (two numbers each), priority, ignored
  void Describe(Fields& fields) override;
  void OnFieldsChanged() override { node().RequestLayout(); }
  void OnEnable() override { node().RequestLayout(); }
  void OnDisable() override { node().RequestLayout(); }
  RequestedSize GetRequestedSize(Axis axis) override;
  int LayoutPriority() const override { return _priority; }
  bool IgnoresLayout() const override { return _isIgnored; }

  void SetMinimum(base::Vec2 size) { Change(_minimum, size); }
  void SetPreferred(base::Vec2 size) { Change(_preferred, size); }
  void SetFlexible(base::Vec2 size) { Change(_flexible, size); }
  void SetPriority(int priority) { Change(_priority, priority); }
  void SetIgnored(bool isIgnored) { Change(_isIgnored, isIgnored); }
  base::Vec2 Minimum() const { return _minimum; }
  base::Vec2 Preferred() const { return _preferred; }
  base::Vec2 Flexible() const { return _flexible; }

 private:
  template <class T>
  void Change(T& setting, T value) {
    setting = value;
    node().RequestLayout();
  }

  base::Vec2 _minimum{-1, -1};
  base::Vec2 _preferred{-1, -1};
  base::Vec2 _flexible{-1, -1};
  int _priority = 1;
  bool _isIgnored = false;
};

struct LinearLayoutSettings {
  struct Flags {
    bool width = false, height = false;
    bool IsOn(Axis axis) const { return axis == Axis::Horizontal ? width : height; }
  };
  base::Insets padding;
  float spacing = 0;
  base::Vec2 align{0, 1};             // x from 0 (left) to 1 (right), y from 0 (bottom) to 1 (top)
  Flags resizesChildren{true, true};  // whether the layout sets the size of the children
  Flags expand;                       // whether all children grow if there is space left
  Flags includesChildScale;           // whether scaling a child changes the space that it takes up
  bool isReversed = false;
  // Fields: padding, spacing, align (for example "center middle"), reversed, controlWidth, controlHeight,
  // expandWidth, expandHeight, countScaleWidth, countScaleHeight
  void Describe(Fields& fields);
};

// Arranges the node's children in a row or column.
class LinearLayout : public Component, public ILayoutElement, public ILayoutGroup {
 public:
  explicit LinearLayout(Axis axis) : _axis(axis) {}
  void Describe(Fields& fields) override { _settings.Describe(fields); }
  void OnFieldsChanged() override { node().RequestLayout(); }
  void OnEnable() override { node().RequestLayout(); }
  void OnDisable() override { node().RequestLayout(); }
  RequestedSize GetRequestedSize(Axis axis) override;
  void Arrange(Axis axis) override;

  const LinearLayoutSettings& Settings() const { return _settings; }
  void SetSettings(const LinearLayoutSettings& settings);
  void SetAxis(Axis axis);

 protected:
  // Returns the size that a child requests, taking `resizesChildren` and `expand` into account.
  virtual RequestedSize SizeOf(const Node& child, Axis axis) const;

 private:
  float ScaleOf(const Node& child, Axis axis) const;
  void ArrangeAlongAxis();
  void ArrangeAcrossAxis(Axis axis);
  void PlaceInSlot(Node& child, Axis axis, float slotStart, float unscaledSlotSize) const;

  Axis _axis;
  LinearLayoutSettings _settings;
};
class Row final : public LinearLayout {
 public:
  Row() : LinearLayout(Axis::Horizontal) {}
};
class Column final : public LinearLayout {
 public:
  Column() : LinearLayout(Axis::Vertical) {}
};

struct GridSettings {
  enum class Limit { Free, Columns, Rows };
  base::Vec2 cell{100, 100};
  base::Vec2 spacing;
  base::Insets padding;
  base::Vec2 corner{0, 1};  // the corner where the first child is placed
  base::Vec2 align{0, 1};
  Axis startAxis = Axis::Horizontal;
  Limit limit = Limit::Free;
  int count = 2;                 // the number of columns or rows, see `limit`
  bool expand = false;           // whether the cells grow if there is space left
  bool centresLastLine = false;  // whether the last row (or column) is centred if it isn't full
  // Fields: cell, spacing, padding, corner (for example "left top"), startAxis, align, limit, count, expand,
  //   centresLastLine
  void Describe(Fields& fields);
};

class Grid final : public Component, public ILayoutElement, public ILayoutGroup {
 public:
  void Describe(Fields& fields) override { _settings.Describe(fields); }
  void OnFieldsChanged() override { node().RequestLayout(); }
  void OnEnable() override { node().RequestLayout(); }
  void OnDisable() override { node().RequestLayout(); }
  RequestedSize GetRequestedSize(Axis axis) override;
  void Arrange(Axis axis) override;

  const GridSettings& Settings() const { return _settings; }
  void SetSettings(const GridSettings& settings);

 private:
  int CountChildren() const;
  int ColumnsThatFit() const;
  int RowsThatFit() const;
  struct CellOrder;
  CellOrder GetCellOrder() const;
  base::Vec2 GetCellSize(int columns, int rows) const;
  // Returns the distances of the top left cell from the left and top edges of the node.
  base::Vec2 GetTopLeftCellPosition(int columns, int rows) const;

  GridSettings _settings;
};

class SizeFitter final : public Component, public ILayoutFitter {
 public:
  enum class Kind { None, Minimum, Preferred };
  void Describe(Fields& fields) override;  // Fields: width, height
  void OnFieldsChanged() override { node().RequestLayout(); }
  void OnEnable() override { node().RequestLayout(); }
  void Fit(Axis axis) override;
  Kind width = Kind::None;
  Kind height = Kind::None;
};

}  // namespace engine
