// Rows, columns, grids and fitted sizes. What is marked is laid out once before the picture: widths asked,
// widths placed, heights asked, heights placed, because a wrapped text knows its height only from its width.
//
//   LayoutNow(panel);                   // at once, with texts and OnRectChanged, before the call returns
#pragma once

#include "engine/scene/component.h"
#include "engine/scene/fields.h"
#include "engine/scene/node.h"

namespace engine {

// −1: not set. The highest priority that is set wins, then the largest.
struct AskedSize {
  float minimum = -1;
  float preferred = -1;
  float flexible = -1;
};

class ILayoutElement {
 public:
  virtual ~ILayoutElement() = default;
  virtual AskedSize Ask(Axis axis) = 0;
  virtual int LayoutPriority() const { return 0; }  // groups, texts, pictures 0; LayoutElement 1
  virtual bool IgnoresLayout() const { return false; }
};

// Places its children on one axis.
class ILayoutGroup {
 public:
  virtual ~ILayoutGroup() = default;
  virtual void Place(Axis axis) = 0;
};

// Sets its own node's size on one axis.
class ILayoutFitter {
 public:
  virtual ~ILayoutFitter() = default;
  virtual void Fit(Axis axis) = 0;
};

// What a node asks for, all its elements considered.
AskedSize AskedSizeOf(const Node& node, Axis axis);

void LayoutNow(Node& subtree);
void LayoutAllNow(Engine& engine);

class LayoutElement final : public Component, public ILayoutElement {
 public:
  void Describe(Fields& fields) override;  // min, preferred, flexible (two numbers each), priority, ignored
  void OnFieldsChanged() override { node().MarkLayout(); }
  void OnEnable() override { node().MarkLayout(); }
  void OnDisable() override { node().MarkLayout(); }
  AskedSize Ask(Axis axis) override;
  int LayoutPriority() const override { return _priority; }
  bool IgnoresLayout() const override { return _isIgnored; }

  void SetMinimum(base::Vec2 size);
  void SetPreferred(base::Vec2 size);
  void SetFlexible(base::Vec2 size);
  void SetIgnored(bool isIgnored);
  base::Vec2 Minimum() const { return _minimum; }
  base::Vec2 Preferred() const { return _preferred; }
  base::Vec2 Flexible() const { return _flexible; }

 private:
  base::Vec2 _minimum{-1, -1};
  base::Vec2 _preferred{-1, -1};
  base::Vec2 _flexible{-1, -1};
  int _priority = 1;
  bool _isIgnored = false;
};

// A row or a column of children.
class LinearLayout : public Component, public ILayoutElement, public ILayoutGroup {
 public:
  explicit LinearLayout(Axis axis) : _axis(axis) {}
  // padding, spacing, align ("center middle"), control, expand, countScale (each two flags)
  void Describe(Fields& fields) override;
  void OnFieldsChanged() override { node().MarkLayout(); }
  void OnEnable() override { node().MarkLayout(); }
  void OnDisable() override { node().MarkLayout(); }
  AskedSize Ask(Axis axis) override;
  void Place(Axis axis) override;

  base::Insets padding;
  float spacing = 0;
  base::Vec2 align{0, 1};  // 0..1: left to right, bottom to top
  struct Flags {
    bool width = false, height = false;
  };
  Flags control{true, true};
  Flags expand;
  Flags countScale;
  bool isReversed = false;

 private:
  Axis _axis;
};
class Row final : public LinearLayout {
 public:
  Row() : LinearLayout(Axis::Horizontal) {}
};
class Column final : public LinearLayout {
 public:
  Column() : LinearLayout(Axis::Vertical) {}
};

class Grid final : public Component, public ILayoutElement, public ILayoutGroup {
 public:
  enum class Limit { Free, Columns, Rows };
  // cell, spacing, padding, corner ("top left"), startAxis, align, columns or rows
  void Describe(Fields& fields) override;
  void OnFieldsChanged() override { node().MarkLayout(); }
  void OnEnable() override { node().MarkLayout(); }
  void OnDisable() override { node().MarkLayout(); }
  AskedSize Ask(Axis axis) override;
  void Place(Axis axis) override;

  base::Vec2 cell{100, 100};
  base::Vec2 spacing;
  base::Insets padding;
  base::Vec2 corner{0, 1};
  base::Vec2 align{0, 1};
  Axis startAxis = Axis::Horizontal;
  Limit limit = Limit::Free;
  int count = 2;
};

class SizeFitter final : public Component, public ILayoutFitter {
 public:
  enum class Kind { None, Minimum, Preferred };
  void Describe(Fields& fields) override;  // width, height
  void OnFieldsChanged() override { node().MarkLayout(); }
  void OnEnable() override { node().MarkLayout(); }
  void Fit(Axis axis) override;
  Kind width = Kind::None;
  Kind height = Kind::None;
};

// Step 7 of a frame.
class LayoutSystem {
 public:
  explicit LayoutSystem(Engine& engine);
  ~LayoutSystem();
  void Mark(Node& node);
  void Run();
  void RunNow(Node& subtree);

 private:
  struct Impl;
  std::unique_ptr<Impl> _impl;
};

}  // namespace engine
