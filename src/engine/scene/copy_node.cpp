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

class ValueRecorder final : public Fields {
 public:
  std::vector<FieldValue> values;

 private:
  void Visit(std::string_view, bool& value) override { values.emplace_back(value); }
  void Visit(std::string_view, int& value) override { values.emplace_back(value); }
  void Visit(std::string_view, float& value) override { values.emplace_back(value); }
  void Visit(std::string_view, std::string& value) override { values.emplace_back(value); }
  void Visit(std::string_view, base::Vec2& value) override { values.emplace_back(value); }
  void Visit(std::string_view, base::Colour& value) override { values.emplace_back(value); }
  void Visit(std::string_view, base::Insets& value) override { values.emplace_back(value); }
  void Visit(std::string_view, base::Curve& value) override { values.emplace_back(value); }
  void Visit(std::string_view, Template& value) override { values.emplace_back(value); }
  void Visit(std::string_view, base::Ref<Node>& value) override { values.emplace_back(value); }
  void Visit(std::string_view, EnumField& value) override { values.emplace_back(value.value); }
  Component* VisitComponent(std::string_view, Component* value, bool (*)(Component&)) override {
    values.emplace_back(value);
    return value;
  }
  void VisitRecord(std::string_view, void (*describe)(void*, Fields&), void* record) override {
    describe(record, *this);
  }
  void VisitList(std::string_view, ListField& list) override {
    values.emplace_back(ItemCount{list.Count()});
    for (std::size_t i = 0; i < list.Count(); ++i) list.DescribeItem(i, *this);
  }
};

class ValueAssigner final : public Fields {
 public:
  ValueAssigner(std::vector<FieldValue>& values, const Node& original, Node& copy)
      : _values(values), _original(original), _copy(copy) {}

 private:
  template <class T>
  void AssignNext(T& value) {
    value = std::get<T>(std::move(_values[_next++]));
  }
  void Visit(std::string_view, bool& value) override { AssignNext(value); }
  void Visit(std::string_view, int& value) override { AssignNext(value); }
  void Visit(std::string_view, float& value) override { AssignNext(value); }
  void Visit(std::string_view, std::string& value) override { AssignNext(value); }
  void Visit(std::string_view, base::Vec2& value) override { AssignNext(value); }
  void Visit(std::string_view, base::Colour& value) override { AssignNext(value); }
  void Visit(std::string_view, base::Insets& value) override { AssignNext(value); }
  void Visit(std::string_view, base::Curve& value) override { AssignNext(value); }
  void Visit(std::string_view, Template& value) override {
    AssignNext(value);
    if (Node* node = value.Original().Get()) value = Template(FindCopyOf(*node));
  }
  void Visit(std::string_view, base::Ref<Node>& value) override {
    AssignNext(value);
    if (value) value = FindCopyOf(*value);
  }
  void Visit(std::string_view, EnumField& value) override { AssignNext(value.value); }
  Component* VisitComponent(std::string_view, Component*, bool (*)(Component&)) override {
    Component* original = nullptr;
    AssignNext(original);
    if (!original) return nullptr;
    Node& node = FindCopyOf(original->node());
    for (std::size_t i = 0; i < node.Components().size(); ++i)
      if (original->node().Components()[i].get() == original) return node.Components()[i].get();
    return original;
  }
  void VisitRecord(std::string_view, void (*describe)(void*, Fields&), void* record) override {
    describe(record, *this);
  }
  void VisitList(std::string_view, ListField& list) override {
    ItemCount count{};
    AssignNext(count);
    list.Clear();
    for (std::size_t i = 0; i < count.items; ++i) list.AddItem(*this);
  }

  // If `node` belongs to the original subtree, returns its copy. Otherwise, returns `node` itself.
  Node& FindCopyOf(Node& node) const {
    if (&node == &_original) return _copy;
    if (!node.Parent()) return node;
    Node& parent = FindCopyOf(*node.Parent());
    if (&parent == node.Parent()) return node;
    return *parent.Children()[static_cast<std::size_t>(node.SiblingIndex())];
  }

  std::vector<FieldValue>& _values;
  std::size_t _next = 0;
  const Node& _original;
  Node& _copy;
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
  ValueRecorder recorder;
  for (std::size_t i = 0; i < originals.size(); ++i) {
    recorder.values.clear();
    originals[i]->Describe(recorder);
    ValueAssigner assigner(recorder.values, original, copy);
    copies[i]->Describe(assigner);
  }
  for (Component* component : copies)
    RunSafely(*component, "OnFieldsChanged", [&] { component->OnFieldsChanged(); });
  if (parent) copy.SetParent(parent);
  return copy;
}

}  // namespace engine
