/*
 * Turns XML into node trees in two separate stages. Loader parses a file together with the layouts
 * that it uses, and checks cycles and total size, so that a LayoutFile holds all it needs for
 * building. Builder then creates the nodes and components of the whole tree, queues the component
 * elements, and reads their fields once every node exists. The queue points into the parsed
 * documents and the name tables, so both must outlive it. ReadRecord skips the second stage and
 * reads the root element straight into a record.
 */
#include "engine/scene/layout_file.h"

#include "base/text.h"
#include "engine/content/assets.h"
#include "engine/content/content_package.h"
#include "engine/engine.h"
#include "engine/scene/field_values.h"
#include "engine/scene/layout.h"
#include "engine/scene/xml_fields.h"

namespace engine {

// --- loading

namespace {
using Content = LayoutFile::Content;

// Layouts may come from downloaded packs, so their size is limited. The limits include all layouts that a
// file uses. Otherwise, a few small files that use each other many times could fill the memory.
constexpr int MaxLayoutDepth = 100;
constexpr int MaxLayoutElements = 50'000;

// Replaces "./" with the pack's prefix. In the files of a downloaded pack, "./name" refers to an asset and
// "@./key" to a colour of the same pack.
void ExpandPackNames(pugi::xml_node element, std::string_view prefix) {
  // Only the start of a value is replaced: with the prefix "pack/", "./star" becomes "pack/star"
  // and "@./red" becomes "@pack/red". For a lone "@" the comparison starts at the end of the text,
  // which is allowed and finds nothing.
  for (pugi::xml_attribute attribute : element.attributes()) {
    std::string value = attribute.value();
    const std::size_t start = value.starts_with('@') ? 1 : 0;
    if (value.compare(start, 2, "./") == 0) attribute.set_value(value.replace(start, 2, prefix).c_str());
  }
}

// Reads a file and all layouts that it uses. Each of them is read only once.
class Loader {
 public:
  explicit Loader(Engine& engine) : _engine(engine) {}

  // Both numbers include the element itself and the contents of used layouts, so an element
  // without children has the size {1, 1}.
  struct LayoutSize {
    int depth = 0;
    int elements = 0;
  };
  struct LoadedLayout {
    std::shared_ptr<const LayoutFile> file;
    LayoutSize layoutSize;
  };

  LoadedLayout Parse(std::string name, std::string text, int depth = 0) {
    auto content = std::make_unique<Content>();
    content->name = std::move(name);
    content->text = std::move(text);
    if (content->text.size() > LayoutFile::MaxFileSize) content->ThrowErrorAt(0, "the file is too large");
    const pugi::xml_parse_result result =
        content->document.load_buffer(content->text.data(), content->text.size());
    if (!result) content->ThrowErrorAt(result.offset, result.description());
    // The name stays on this stack while the used layouts are read, which lets LoadUsedLayout
    // detect a cycle. An exception skips the pop, but it also ends the Loader, which lives for a
    // single LayoutFile::Parse call.
    _filesBeingRead.push_back(content->name);
    const LayoutSize layoutSize = LoadUsedLayouts(*content, content->document, depth);
    _filesBeingRead.pop_back();
    return {std::make_shared<const LayoutFile>(std::move(content)), layoutSize};
  }

 private:
  LayoutSize LoadUsedLayouts(Content& content, pugi::xml_node element, int depth) {
    // Stops the recursion on the way down. The checks in addSize are needed as well, because a
    // layout that was already loaded adds its size without being walked again.
    if (depth > MaxLayoutDepth) content.ThrowError(element, "", "nested too deeply");
    if (const std::string_view prefix = PackPrefixOf(content.name); !prefix.empty())
      ExpandPackNames(element, prefix);
    LayoutSize layoutSize{1, 1};
    const auto addSize = [&](const LayoutSize& inner) {
      // Two children without content take the size from {1, 1} to {2, 2} and then {2, 3}. A layout
      // of 1,000 elements that is used 50 times exceeds the limit although it is parsed once.
      // Checking after each addition also keeps the sum far below the range of int.
      layoutSize = {std::max(layoutSize.depth, inner.depth + 1), layoutSize.elements + inner.elements};
      if (layoutSize.depth > MaxLayoutDepth) content.ThrowError(element, "", "nested too deeply");
      if (layoutSize.elements > MaxLayoutElements) content.ThrowError(element, "", "too many elements");
    };
    for (const pugi::xml_node child : element.children()) addSize(LoadUsedLayouts(content, child, depth + 1));
    // Pack names in this element were expanded above, so the layout name is already complete when
    // it is looked up.
    if (element.name() == std::string_view("use")) addSize(LoadUsedLayout(content, element, depth + 1));
    return layoutSize;
  }

  LayoutSize LoadUsedLayout(Content& content, pugi::xml_node useElement, int depth) {
    const std::string usedName = useElement.attribute("layout").value();
    if (std::find(_filesBeingRead.begin(), _filesBeingRead.end(), usedName) != _filesBeingRead.end())
      content.ThrowError(useElement, "layout", base::Format("'{0}' would contain itself", usedName));
    // The reference stays valid while Parse adds more layouts, because inserting into a std::map
    // doesn't move its entries.
    LoadedLayout& loaded = _loaded[usedName];
    if (!loaded.file) {
      std::optional<std::string> text = _engine.GetAssets().ReadText(usedName);
      if (!text) content.ThrowError(useElement, "layout", base::Format("no layout '{0}'", usedName));
      loaded = Parse(usedName, std::move(*text), depth);
    }
    // Shares ownership of the used layout and stores it under the attribute's text.
    // BuildInsertedLayout relies on finding it there.
    content.used[usedName] = loaded.file;
    return loaded.layoutSize;
  }

  Engine& _engine;
  std::vector<std::string> _filesBeingRead;  // the names of the files that are being read, outermost first
  std::map<std::string, LoadedLayout> _loaded;
};
}  // namespace

LayoutFile::LayoutFile(std::unique_ptr<const Content> content) : _content(std::move(content)) {}
LayoutFile::~LayoutFile() = default;

// Gives an empty string if the root element has no name, since pugixml returns empty values for
// missing attributes.
std::string LayoutFile::NodeName() const {
  return _content->document.document_element().attribute("name").value();
}

std::shared_ptr<const LayoutFile> LayoutFile::Parse(Engine& engine, std::string name, std::string text) {
  return Loader(engine).Parse(std::move(name), std::move(text)).file;
}

// --- building

namespace {
// Creates all nodes and components before it sets any fields, because fields can refer to nodes further down
// in the file.
class Builder {
 public:
  explicit Builder(Engine& engine) : _engine(engine) {}

  std::unique_ptr<Node> BuildFile(const LayoutFile& file, LayoutNames& names) {
    const Content& content = file.GetContent();
    const pugi::xml_node element = content.document.document_element();
    if (element.name() == std::string_view("use")) {
      // The names of the inserted layout get their own table, apart from those that this file
      // defines.
      names.base = std::make_unique<LayoutNames>();
      return BuildInsertedLayout(content, element, *names.base, names);
    }
    if (element.name() != std::string_view("node"))
      content.ThrowError(element, "", "the root element of a layout must be 'node' or 'use'");
    auto root = std::make_unique<Node>(_engine, "");
    FillNode(*root, content, element, names);
    return root;
  }

  void ReadPendingFields() {
    // Grouped by component, because one component can be queued several times: for the element
    // that created it and for each override. Missing references are reported only after all of
    // these have been read.
    std::map<const Component*, std::vector<MissingReference>> missing;
    for (const PendingFields& pending : _pendingFields)
      ReadComponentFields(pending, missing[pending.component]);
    for (const PendingFields& pending : _pendingFields)
      for (const auto& [field, file, element] : missing[pending.component])
        file->ThrowError(element, "",
                         base::Format("{0} requires the field '{1}'", pending.component->Type().name, field));
    // Runs last, so a component can rely on the fields of the others too. A component that was
    // queued twice is called twice.
    for (const PendingFields& pending : _pendingFields)
      RunSafely(*pending.component, "OnFieldsChanged", [&] { pending.component->OnFieldsChanged(); });
  }

 private:
  // Nothing here is owned. The element is a handle into the document of the file, and the names
  // are the table in which references of this element are looked up.
  struct PendingFields {
    Component* component;
    const Content* file;
    pugi::xml_node element;
    const LayoutNames* names;
  };

  void ReadComponentFields(const PendingFields& pending, std::vector<MissingReference>& missing) {
    Component& component = *pending.component;
    // A `use` element may change only some colours of a component, so start with the existing ones.
    std::vector<ThemeColour> colours;
    if (const auto& existing = component.GetThemeColours()) colours = *existing;
    XmlFields fields({_engine, *pending.file, pending.names, &colours, &missing}, pending.element);
    // ApplyOverride() has already used the attribute `of` to find the component's node.
    const bool mayHaveOf = pending.element.parent().name() == std::string_view("use");
    std::string of;
    if (mayHaveOf) fields("of", of);
    bool isEnabled = component.IsEnabled();
    fields("enabled", isEnabled);
    component.Describe(fields);
    fields.Finish();
    component.SetEnabled(isEnabled);
    // An existing list is replaced even if the new one is empty. A new list is created instead of
    // changing the old one, which is const and may be shared with copies of the node.
    if (!colours.empty() || component.GetThemeColours())
      component.SetThemeColours(std::make_shared<const std::vector<ThemeColour>>(std::move(colours)));
  }

  void FillNode(Node& node, const Content& file, pugi::xml_node element, LayoutNames& names) {
    XmlFields nodeFields({_engine, file}, element);
    ReadNodeFields(node, nodeFields);
    // Entered before the children are added, so an outer node precedes its descendants in the
    // table.
    if (!node.Name().empty()) names.entries.push_back({element.attribute("name").value(), &node, nullptr});
    AddChildElements(node, file, element, names);
  }

  void AddChildElements(Node& node, const Content& file, pugi::xml_node element, LayoutNames& names) {
    for (const pugi::xml_node child : element.children()) AddChildElement(node, file, child, names);
  }

  void AddChildElement(Node& node, const Content& file, pugi::xml_node element, LayoutNames& names) {
    const std::string_view elementName = element.name();
    // pugixml drops comments and blank text by default, but other text appears among the children.
    if (element.type() != pugi::node_element)
      file.ThrowError(element, "", "unexpected text between elements");
    if (elementName == "node")
      FillNode(node.AddChild(""), file, element, names);
    else if (elementName == "use")
      InsertLayout(node, file, element, names);
    else
      AddComponent(node, file, element, names);
  }

  void AddComponent(Node& node, const Content& file, pugi::xml_node element, const LayoutNames& names) {
    const TypeInfo* type = _engine.GetTypes().Find(element.name());
    if (!type) file.ThrowError(element, "", base::Format("unknown component '{0}'", element.name()));
    // The component is added now, so references to it can be resolved, but its fields wait for
    // ReadPendingFields.
    _pendingFields.push_back({&node.Add(*type), &file, element, &names});
  }

  void InsertLayout(Node& parent, const Content& file, pugi::xml_node element, LayoutNames& names) {
    // Allocated separately because queued fields keep pointers to this table. It stays at the same
    // address when it is moved into the entries, and when the entries grow.
    auto insertedNames = std::make_unique<LayoutNames>();
    std::unique_ptr<Node> root = BuildInsertedLayout(file, element, *insertedNames, names);
    names.entries.push_back({element.attribute("name").value(), root.get(), std::move(insertedNames)});
    // Ownership is released only at the end, so the tree is still freed if an earlier step throws.
    root.release()->SetParent(&parent);
  }

  // Creates the nodes of an inserted layout, and then applies the attributes and child elements of the `use`
  // element to them.
  std::unique_ptr<Node> BuildInsertedLayout(const Content& file, pugi::xml_node element,
                                            LayoutNames& insertedNames, LayoutNames& names) {
    std::string layout;
    XmlFields nodeFields({_engine, file}, element);
    nodeFields("layout", layout);
    // Loader stored every used layout under this name, so the lookup needs no check.
    std::unique_ptr<Node> root = BuildFile(*file.used.find(layout)->second, insertedNames);
    // Comes after the inserted file has set its own attributes, so those of the use element win
    // and the others remain.
    ReadNodeFields(*root, nodeFields);
    for (const pugi::xml_node child : element.children())
      ApplyOverride(*root, insertedNames, file, child, names);
    return root;
  }

  // Applies one child element of a `use` element to the inserted layout. The attribute `of` refers to a node
  // of that layout. All other references are looked up in the file that contains the `use` element.
  void ApplyOverride(Node& root, const LayoutNames& insertedNames, const Content& file,
                     pugi::xml_node element, LayoutNames& names) {
    XmlFields nodeFields({_engine, file, &insertedNames}, element);
    // Stays at the outermost node if the element has no "of".
    Ref<Node> target(root);
    nodeFields("of", target);
    const bool changesNode = element.name() == std::string_view("node") && nodeFields.Has("of");
    if (changesNode) {
      ReadNodeFields(*target, nodeFields);
      return AddChildElements(*target, file, element, names);
    }
    // The first component of the type is changed. An unknown element name gives a null type, which
    // matches no component, so AddChildElement reports the error.
    for (const auto& component : target->Components())
      if (&component->Type() == _engine.GetTypes().Find(element.name()))
        return _pendingFields.push_back({component.get(), &file, element, &names});
    AddChildElement(*target, file, element, names);
  }

  void ReadNodeFields(Node& node, XmlFields& fields);

  Engine& _engine;
  std::vector<PendingFields> _pendingFields;
};

// If the anchors stretch the node along an axis, calculates its size and position on this axis from the
// insets.
void ApplyInsets(const Insets& insets, const Anchors& anchors, Vec2 pivot, const XmlFields& fields,
                 Vec2& size, Vec2& position) {
  const bool fillsWidth = anchors.min.x != anchors.max.x;
  const bool fillsHeight = anchors.min.y != anchors.max.y;
  // One filled axis is enough. The insets of the other axis are then ignored.
  if (!fillsWidth && !fillsHeight)
    fields.ThrowError("insets", "insets require anchors that fill the width or height of the parent");
  if (fillsWidth) {
    // The size is relative to the parent. With left 10, right 20 and a pivot of 0.5, the size is
    // -30 and the position 10 - 15 = -5, so the node is 70 wide in a parent of 100.
    size.x = -insets.left - insets.right;
    position.x = insets.left + size.x * pivot.x;
  }
  if (fillsHeight) {
    // The y axis starts at the bottom, so the bottom inset takes the role that the left one has
    // for x.
    size.y = -insets.bottom - insets.top;
    position.y = insets.bottom + size.y * pivot.y;
  }
}

void Builder::ReadNodeFields(Node& node, XmlFields& fields) {
  // All values except the anchors and insets start with those of the node, so a use element or
  // override changes only the attributes that it contains.
  std::string name = node.Name();
  std::string anchorWords;
  Vec2 pivot = node.Pivot();
  Vec2 position = node.Position();
  Vec2 size = node.SizeDelta();
  Vec2 scale = node.Scale();
  Insets insets;
  float rotation = node.Rotation();
  int order = node.Order();
  bool isActive = node.IsSelfActive();
  bool isGroup = node.IsGroup();
  fields("name", name);
  fields("active", isActive);
  fields("anchors", anchorWords);
  fields("pivot", pivot);
  fields("position", position);
  fields("size", size);
  fields("insets", insets);
  fields("scale", scale);
  fields("rotation", rotation);
  fields("order", order);
  fields("group", isGroup);
  fields.FinishAttributes();

  if (!anchorWords.empty()) {
    const std::optional<Anchors> anchors = ParseAnchors(anchorWords);
    if (!anchors) fields.ThrowError("anchors", base::Format("invalid anchors '{0}'", anchorWords));
    node.SetAnchors(*anchors);
  }
  // Uses the anchors of the node after the update, so insets also work with anchors from the
  // inserted layout. On a filled axis they replace the size and position attributes.
  if (fields.Has("insets")) ApplyInsets(insets, node.GetAnchors(), pivot, fields, size, position);
  node.SetName(std::move(name));
  node.SetPivot(pivot);
  node.SetSizeDelta(size);
  node.SetPosition(position);
  node.SetScale(scale);
  node.SetRotation(rotation);
  node.SetOrder(order);
  node.SetGroup(isGroup);
  node.SetActive(isActive);
}
}  // namespace

std::unique_ptr<Node> LayoutFile::Build(Engine& engine) const {
  // Declared outside the builder's calls because the queued fields point to this table until
  // ReadPendingFields has finished. The parsed file isn't changed, so it can be built again.
  LayoutNames names;
  Builder builder(engine);
  std::unique_ptr<Node> root = builder.BuildFile(*this, names);
  builder.ReadPendingFields();
  return root;
}

void LayoutFile::ReadRecord(Engine& engine, std::string_view rootElement, void (*describe)(void*, Fields&),
                            void* record) const {
  const pugi::xml_node root = _content->document.document_element();
  // Catches a file of another kind before any of its fields are read into the record.
  if (root.name() != rootElement)
    _content->ThrowError(
        root, "", base::Format("the root element is '{0}' instead of '{1}'", root.name(), rootElement));
  XmlFields fields({engine, *_content}, root);
  describe(record, fields);
  fields.Finish();
}

}  // namespace engine
