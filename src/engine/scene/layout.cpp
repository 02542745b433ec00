/*
 * Gives callers a finished subtree from a layout file, from XML text or from a template. Each
 * route completes the tree before attaching it, and the parent then takes ownership. Without a
 * parent, the returned reference is the only handle to the tree. A template prefers copying its
 * node to building its layout.
 */
#include "engine/scene/layout.h"

#include "engine/content/assets.h"
#include "engine/scene/layout_file.h"

namespace engine {

namespace {
Node& Attach(std::unique_ptr<Node> unattachedNode, Node* parent) {
  Node& node = *unattachedNode.release();
  if (parent) node.SetParent(parent);
  return node;
}
}  // namespace

Node& CreateLayout(Engine& engine, std::string_view name, Node* parent) {
  return Attach(engine.GetAssets().LoadLayoutFile(name)->Build(engine), parent);
}

Node& CreateLayoutFromText(Engine& engine, std::string_view xml, std::string_view name, Node* parent) {
  return Attach(LayoutFile::Parse(engine, std::string(name), std::string(xml))->Build(engine), parent);
}

void LoadRecordInto(Engine& engine, std::string_view name, std::string_view rootElement,
                    void (*describe)(void*, Fields&), void* record) {
  engine.GetAssets().LoadLayoutFile(name)->ReadRecord(engine, rootElement, describe, record);
}

Node& Template::Make(Node& parent) const {
  if (_node) return CopyNode(*_node, &parent);
  if (_layout.empty())
    throw std::logic_error("the template is not set, or its node was destroyed. Parent of the new node: " +
                           parent.Path());
  // Keeps the parsed file, so later calls build from it without asking the assets again.
  if (!_file) _file = parent.engine().GetAssets().LoadLayoutFile(_layout);
  return Attach(_file->Build(parent.engine()), &parent);
}

}  // namespace engine
