// Loads layouts: XML files that describe a subtree of nodes and their components.
//
//   <node name="cell" size="1.03 1.03">
//     <Cell digit="#digit" repeatTime="0.3"/>
//     <node name="digit" anchors="fill">
//       <Text font="board" size="7.4" align="center middle" color="@Board_NumberColors_Const"/>
//     </node>
//   </node>
//
// A `node` element creates a node. Its attributes are name, active, anchors ("fill", "top left", "bottom
// fill" or four numbers), pivot, position, size, insets, scale, rotation, order and group. If the anchors
// fill an axis, `size` is added to the parent's size on that axis. It is usually easier to set `insets`
// instead: the distances to the left, right, top and bottom edges, or one number for all of them.
//
// A `use` element inserts another layout, as described below. Any other element creates a component. Its
// attributes are `enabled` and the fields that the component lists in Describe. Its child elements are fields
// that contain records or list items.
//
// Attributes can refer to nodes and colours:
//   #digit       the node "digit" of the same file
//   #play/label  the node "label" of the layout that was inserted with the name "play"
//   @key         a colour of the game's theme
//   @theme:key   a colour of a module's own theme, such as "@Avatars:um_avatars_tabs_bg"
//
// `<use layout="…" name="…"/>` inserts another layout. It can have the same attributes as a node. Its child
// elements change the inserted layout:
//
//   <use layout="layouts/controls/main_button" name="play" size="343 52">
//     <Text of="#label" text="Play"/>
//   </use>
//
// The attribute `of` selects a node of the inserted layout. A component element changes the selected node's
// component of that type, or adds one if there is none. A `node` element changes the attributes of the
// selected node and adds its own child elements to that node. Without `of`, a component element applies to
// the outermost node of the inserted layout, and a `node` or `use` element adds a child to it.
//
// If the outermost element of a file is a `use`, the file is a variant of the layout that it inserts.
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

// An error in a layout, with file and line, such as "layouts/cell.xml:12: unknown field 'digt' of Cell".
class LayoutError : public std::runtime_error {
  using std::runtime_error::runtime_error;
};

// Creates the nodes of a layout file below `parent`. All fields and references are set before OnCreate is
// called. If `parent` is null, the nodes stay inactive until you add them to a scene. Throws LayoutError.
Node& CreateLayout(Engine& engine, std::string_view name, Node* parent);
// Creates nodes from XML text instead of a file. `name` is used as the file name in errors.
Node& CreateLayoutFromText(Engine& engine, std::string_view xml, std::string_view name, Node* parent);

// Loads a settings file: XML whose root element has the name `T::RecordName`. Throws LayoutError.
template <class T>
T LoadRecord(Engine& engine, std::string_view name);
void LoadRecordInto(Engine& engine, std::string_view name, std::string_view rootElement,
                    void (*describe)(void*, Fields&), void* record);

// Copies a node and its subtree, and adds the copy as the last child of `parent`. The copy includes the
// current values of all fields that the components list in Describe. References to nodes inside the original
// are changed to the corresponding nodes of the copy. If the copy is active, its OnCreate and OnEnable have
// already run when this function returns.
Node& CopyNode(Node& original, Node* parent);

// A field for something that is created many times, such as the cells of a board. It refers to a layout file
// (template="layouts/cell") or to a node in the same layout (template="#cell"), which is usually inactive.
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

  Node& Make(Node& parent) const;  // throws LayoutError, or std::logic_error if there is nothing to copy
  template <class T>
  T& Make(Node& parent) const {
    Node& node = Make(parent);
    if (T* component = node.GetInChildren<T>()) return *component;
    throw std::logic_error("the template has no component of the requested type: " + node.Path());
  }

 private:
  std::string _layout;
  mutable std::shared_ptr<const LayoutFile> _file;  // parsed on first use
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
