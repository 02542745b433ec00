// Implements the templates that are declared in fields.h. They convert references, enumerators, lists and
// maps to the types that subclasses of Fields handle.
#pragma once

#include "base/enum_names.h"
#include "engine/scene/component.h"
#include "engine/scene/fields.h"

namespace engine {

template <class T>
void Fields::operator()(std::string_view name, base::Ref<T>& value) {
  // T may be a base or interface other than Component, so the pointer is cast to Component for the
  // visitor and back to T afterwards. The reference is assigned only if the visitor returns a
  // different component.
  T* current = value.Get();
  auto* component = current ? dynamic_cast<Component*>(current) : nullptr;
  Component* result =
      VisitComponent(name, component, [](Component& c) { return dynamic_cast<T*>(&c) != nullptr; });
  if (result != component) value = result ? dynamic_cast<T*>(result) : nullptr;
}

template <class T>
requires std::is_enum_v<T>
void Fields::operator()(std::string_view name, T& value) {
  // Built once for each enum type and then kept, because EnumField holds only a span of this list.
  static const auto names = [] {
    std::vector<std::pair<std::string_view, std::int64_t>> list;
    for (const auto& [enumerator, text] : NamesOf(T{}))
      list.emplace_back(text, static_cast<std::int64_t>(enumerator));
    return list;
  }();
  EnumField field{names, static_cast<std::int64_t>(value)};
  Visit(name, field);
  // The number makes a round trip through the visitor, so a visitor that leaves it alone also
  // leaves the enumerator unchanged.
  value = static_cast<T>(field.value);
}

namespace detail {

// Describes one item of a list. An item that isn't a record has a single field named "value".
template <class T>
void DescribeItem(T& item, Fields& fields) {
  if constexpr (requires { item.Describe(fields); })
    item.Describe(fields);
  else
    fields("value", item);
}

template <class T>
class VectorField final : public ListField {
 public:
  explicit VectorField(std::vector<T>& list) : _list(list) {}
  std::size_t Count() const override { return _list.size(); }
  void Clear() override { _list.clear(); }
  // The item joins the list with default values first and is then filled in place, so fields that
  // the visitor doesn't set keep their defaults.
  void AddItem(Fields& item) override { engine::detail::DescribeItem(_list.emplace_back(), item); }
  void DescribeItem(std::size_t index, Fields& item) override {
    engine::detail::DescribeItem(_list[index], item);
  }

 private:
  std::vector<T>& _list;
};

template <class K, class V>
class MapField final : public ListField {
 public:
  explicit MapField(std::vector<std::pair<K, V>>& map) : _map(map) {}
  std::size_t Count() const override { return _map.size(); }
  void Clear() override { _map.clear(); }
  void AddItem(Fields& item) override { DescribeEntry(_map.emplace_back(), item); }
  void DescribeItem(std::size_t index, Fields& item) override { DescribeEntry(_map[index], item); }

 private:
  // The key and the fields of the value are described side by side on the same item. Entries keep
  // their order, and duplicate keys are not detected here.
  void DescribeEntry(std::pair<K, V>& entry, Fields& item) {
    item("key", entry.first);
    engine::detail::DescribeItem(entry.second, item);
  }
  std::vector<std::pair<K, V>>& _map;
};

}  // namespace detail

template <class T>
void Fields::operator()(std::string_view name, std::vector<T>& value) {
  // This adapter exists only during the call, so VisitList must not keep a pointer to it.
  detail::VectorField<T> list(value);
  VisitList(name, list);
}

template <class K, class V>
void Fields::operator()(std::string_view name, std::vector<std::pair<K, V>>& orderedMap) {
  detail::MapField<K, V> list(orderedMap);
  VisitList(name, list);
}

}  // namespace engine
