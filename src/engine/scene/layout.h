// Layout files: a subtree of nodes and components as XML, and templates made of them.
//
//   <node name="cell" size="1.03 1.03">
//     <Cell digit="#digit" repeatTime="0.3"/>
//     <node name="digit" anchors="fill">
//       <Text font="board" size="7.4" align="center middle" color="@Board_NumberColors_Const"/>
//     </node>
//   </node>
//
// An element `node` is a place and takes name, active, anchors ("fill", "top left", "bottom fill" or four
// numbers), pivot, position, size, insets, scale, rotation, order, group. On an axis that the anchors fill,
// `size` adds to the parent's and `insets` (left, right, top, bottom, or one for all) does better. Any other
// element is a component with `enabled` and its own fields; a child element of a component is a field that
// holds a record or a list item. `#name` is a node of the same file (`#part/name` inside a used layout),
// `@key` a colour of the game's theme, `@theme:key` of a module's. `<use layout="…" name="…"/>` puts another
// layout in, and may say the same about its place as a node. Whatever is wrong is an error that names file
// and line.
//
// What stands inside a `use` adds to the used layout or changes what that says. `of` names one of its nodes:
// a `node` with it has another place, a component other fields, or comes as a new one. Without `of` a
// component is that of the outermost node, and a `node` or `use` is one more child.
//
//   <use layout="layouts/controls/main_button" name="play" size="343 52">
//     <Text of="#label" text="Play"/>
//   </use>
//
// A file whose outermost element is a `use` is that layout with its changes.
#pragma once

#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>

#include "base/colour.h"
#include "base/ref.h"
#include "base/signal.h"
#include "engine/scene/node.h"

namespace engine {

class Fields;
class LayoutFile;

// "layouts/cell.xml:12: unknown field 'digt' of Cell"
class LayoutError : public std::runtime_error {
  using std::runtime_error::runtime_error;
};

// What the theme code answers for `@key` and `@theme:key`; the fields follow when it says `Changed`.
class IColourSource {
 public:
  virtual ~IColourSource() = default;
  // `theme` is empty for the game's own. None for an unknown key.
  virtual std::optional<base::Colour> FindColour(std::string_view theme, std::string_view key) const = 0;
  base::Signal<> Changed;
};

// Makes the nodes of a layout file of the open packages below `parent`, whole and with references wired,
// before any of its hooks runs. Without a parent they wait for one. Throws LayoutError.
Node& CreateLayout(Engine& engine, std::string_view name, Node* parent);
// The same from a text; `name` stands in the errors.
Node& CreateLayoutFromText(Engine& engine, std::string_view xml, std::string_view name, Node* parent);

// A settings file: XML whose root element is the record's name. Throws LayoutError.
template <class T>
T LoadRecord(Engine& engine, std::string_view name);
void LoadRecordInto(Engine& engine, std::string_view name, std::string_view rootElement,
                    void (*describe)(void*, Fields&), void* record);

// A deep copy as last child: references inside point into the copy, others stay; it takes the values that
// the node and its fields have now. Hooks of an active copy have run when the call returns.
Node& CopyNode(Node& original, Node* parent);

// A field for "what is made many times": a layout file (template="layouts/cell") or, usually inactive, a
// node of the same layout (template="#cell").
//
//   Cell& cell = _cellTemplate.Make<Cell>(board);
class Template {
 public:
  Template() = default;
  explicit Template(std::string layout) : _layout(std::move(layout)) {}
  explicit Template(Node& node) : _node(&node) {}

  bool IsSet() const { return !_layout.empty() || _node; }
  const std::string& Layout() const { return _layout; }
  const Ref<Node>& Original() const { return _node; }
  void Set(std::string layout) { *this = Template(std::move(layout)); }

  Node& Make(Node& parent) const;  // throws LayoutError; a place without template is a programming error
  template <class T>
  T& Make(Node& parent) const {
    Node& made = Make(parent);
    if (T* component = made.GetInChildren<T>()) return *component;
    throw std::logic_error("template without the component asked for: " + made.Path());
  }

 private:
  std::string _layout;
  mutable std::shared_ptr<const LayoutFile> _file;  // read once, on first use
  Ref<Node> _node;
};

template <class T>
T LoadRecord(Engine& engine, std::string_view name) {
  T record;
  LoadRecordInto(
      engine, name, T::RecordName, [](void* r, Fields& fields) { static_cast<T*>(r)->Describe(fields); },
      &record);
  return record;
}

}  // namespace engine
