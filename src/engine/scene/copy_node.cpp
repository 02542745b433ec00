// Copies a subtree. A component always lists its fields in the same order. Therefore, the values of the
// original are recorded in that order, and then assigned to the fields of the copy one by one.
#include <variant>

#include "engine/engine.h"
#include "engine/scene/component.h"
#include "engine/scene/fields.h"
#include "engine/scene/layout.h"

namespace engine {

namespace {
struct ItemCount {
  std::size_t items;
};
using FieldValue = std::variant<bool, int, float, std::string, base::Vec2, base::Colour, base::Insets,
                                base::Curve, Template, base::Ref<Node>, std::int64_t, Component*, ItemCount>;

// Copies the fields of components from a subtree to its copy.
class FieldCopier final : public Fields {
 public:
  FieldCopier(const Node& original, Node& copy) : _original(original), _copy(copy) {}

  void Copy(Component& from, Component& to) {
    _values.clear();
    _next = 0;
    _isRecording = true;
    from.Describe(*this);
    _isRecording = false;
    to.Describe(*this);
  }

 private:
  // Records the value, or assigns the next recorded one to it.
  template <class T>
  void Transfer(T& value) {
    if (_isRecording)
      _values.emplace_back(value);
    else
      value = std::get<T>(std::move(_values[_next++]));
  }
  void Visit(std::string_view, bool& value) override { Transfer(value); }
  void Visit(std::string_view, int& value) override { Transfer(value); }
  void Visit(std::string_view, float& value) override { Transfer(value); }
  void Visit(std::string_view, std::string& value) override { Transfer(value); }
  void Visit(std::string_view, base::Vec2& value) override { Transfer(value); }
  void Visit(std::string_view, base::Colour& value) override { Transfer(value); }
  void Visit(std::string_view, base::Insets& value) override { Transfer(value); }
  void Visit(std::string_view, base::Curve& value) override { Transfer(value); }
  void Visit(std::string_view, EnumField& value) override { Transfer(value.value); }
  void Visit(std::string_view, Template& value) override {
    Transfer(value);
    Node* const node = value.Original().Get();
    if (node && !_isRecording) value = Template(FindCopyOf(*node));
  }
  void Visit(std::string_view, base::Ref<Node>& value) override {
    Transfer(value);
    if (value && !_isRecording) value = FindCopyOf(*value);
  }
  Component* VisitComponent(std::string_view, Component* value, bool (*)(Component&)) override {
    Transfer(value);
    if (!value || _isRecording) return value;
    Node& node = FindCopyOf(value->node());
    for (std::size_t i = 0; i < node.Components().size(); ++i)
      if (value->node().Components()[i].get() == value) return node.Components()[i].get();
    return value;
  }
  void VisitRecord(std::string_view, void (*describe)(void*, Fields&), void* record) override {
    describe(record, *this);
  }
  void VisitList(std::string_view, ListField& list) override {
    ItemCount count{list.Count()};
    Transfer(count);
    if (!_isRecording) list.Clear();
    for (std::size_t i = 0; i < count.items; ++i)
      if (_isRecording)
        list.DescribeItem(i, *this);
      else
        list.AddItem(*this);
  }

  // If `node` belongs to the original subtree, returns its copy. Otherwise, returns `node` itself.
  Node& FindCopyOf(Node& node) const {
    if (&node == &_original) return _copy;
    if (!node.Parent()) return node;
    Node& parent = FindCopyOf(*node.Parent());
    if (&parent == node.Parent()) return node;
    return *parent.Children()[static_cast<std::size_t>(node.SiblingIndex())];
  }

  const Node& _original;
  Node& _copy;
  std::vector<FieldValue> _values;  // of the component that is being copied
  std::size_t _next = 0;            // the index of the next value to assign
  bool _isRecording = false;
};

// Copies the nodes and adds the same components. The fields of the components are copied later, because they
// may refer to any of the new nodes.
std::unique_ptr<Node> CopyTreeWithoutFields(const Node& original) {
  auto copy = std::make_unique<Node>(original.engine(), original.Name());
  copy->SetAnchors(original.GetAnchors());
  copy->SetPivot(original.Pivot());
  copy->SetSizeDelta(original.SizeDelta());
  copy->SetPosition(original.Position());
  copy->SetScale(original.Scale());
  copy->SetRotation(original.Rotation());
  copy->SetOrder(original.Order());
  copy->SetGroup(original.IsGroup());
  copy->SetActive(original.IsSelfActive());
  for (const auto& component : original.Components()) {
    Component& added = copy->Add(component->Type());
    added.SetEnabled(component->IsEnabled());
    added.SetThemeColours(component->GetThemeColours());
  }
  for (const Node* child : original.Children())
    CopyTreeWithoutFields(*child).release()->SetParent(copy.get());
  return copy;
}
}  // namespace

Node& CopyNode(Node& original, Node* parent) {
  Node& copy = *CopyTreeWithoutFields(original).release();
  const std::vector<Component*> originals = original.GetAllInChildren<Component>();
  const std::vector<Component*> copies = copy.GetAllInChildren<Component>();
  FieldCopier fields(original, copy);
  for (std::size_t i = 0; i < originals.size(); ++i) fields.Copy(*originals[i], *copies[i]);
  for (Component* component : copies)
    RunSafely(*component, "OnFieldsChanged", [&] { component->OnFieldsChanged(); });
  if (parent) copy.SetParent(parent);
  return copy;
}

}  // namespace engine
