// Lists the fields of a component or record that XML files can set. The same list is used to load layouts and
// settings files, to copy nodes, and to update theme colours.
//
//   void Describe(Fields& fields) override {
//     fields("digit", _digit);            // Ref<Text>:  digit="#digit"
//     fields("repeatTime", _repeatTime);  // float; keeps its default value if the file doesn't set it
//     fields("kind", _kind);              // an enumerator by name, see base/enum_names.h
//     fields("row", _rows);               // std::vector of records: a child element for each record
//   }
//
// A record is any type with a Describe function. A layout must set every Ref, except those that are listed
// with fields.Optional("badge", _badge).
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "base/colour.h"
#include "base/geometry.h"
#include "base/ref.h"
#include "engine/scene/types.h"

namespace engine {

class Component;
class Fields;
class Node;
class Template;

// Refers to an asset by name and loads it on first use. For example, the XML attribute icon="icons/star" sets
// a field `Asset<Picture> icon`.
template <class T>
class Asset {
 public:
  Asset() = default;
  explicit Asset(std::string name) : _name(std::move(name)) {}
  const std::string& Name() const { return _name; }
  void SetName(std::string name) {
    _name = std::move(name);
    _loaded = nullptr;
  }
  T* Get() const;  // null if the asset is missing or damaged; defined in assets.h
  void Unload() { _loaded = nullptr; }
  explicit operator bool() const { return !_name.empty(); }

 private:
  std::string _name;
  mutable base::Ref<T> _loaded;
};

// Gives access to a list field without knowing the type of its elements.
class ListField {
 public:
  virtual ~ListField() = default;
  virtual std::size_t Count() const = 0;
  virtual void Clear() = 0;
  virtual void AddItem(Fields& item) = 0;  // the elements of a map have an additional field "key"
  virtual void DescribeItem(std::size_t index, Fields& item) = 0;
};

struct EnumField {
  std::span<const std::pair<std::string_view, std::int64_t>> names;
  std::int64_t value = 0;
};

class Fields {
 public:
  virtual ~Fields() = default;

  void operator()(std::string_view name, bool& value) { Visit(name, value); }
  void operator()(std::string_view name, int& value) { Visit(name, value); }
  void operator()(std::string_view name, float& value) { Visit(name, value); }
  void operator()(std::string_view name, std::string& value) { Visit(name, value); }
  void operator()(std::string_view name, base::Vec2& value) { Visit(name, value); }
  void operator()(std::string_view name, base::Colour& value) { Visit(name, value); }
  void operator()(std::string_view name, base::Insets& value) { Visit(name, value); }
  void operator()(std::string_view name, base::Curve& value) { Visit(name, value); }
  void operator()(std::string_view name, Template& value) { Visit(name, value); }
  void operator()(std::string_view name, base::Ref<Node>& value) { Visit(name, value); }

  template <class T>
  // In XML, the attribute names a node. `value` is set to the first component of type T on that node.
  void operator()(std::string_view name, base::Ref<T>& value);
  template <class T>
  void operator()(std::string_view name, Asset<T>& value) {
    std::string asset = value.Name();
    Visit(name, asset);
    if (asset != value.Name()) value.SetName(std::move(asset));
  }
  template <class T>
  void operator()(std::string_view name, std::vector<T>& value);
  template <class K, class V>
  void operator()(std::string_view name, std::vector<std::pair<K, V>>& orderedMap);
  template <class T>
  requires std::is_enum_v<T>
  void operator()(std::string_view name, T& value);
  template <class T>
  requires requires(T& record, Fields& fields) { record.Describe(fields); }
  void operator()(std::string_view name, T& value) {
    VisitRecord(
        name, [](void* record, Fields& fields) { static_cast<T*>(record)->Describe(fields); }, &value);
  }

  // Adds a Ref field that layouts don't have to set. It may be null, so check it before you use it.
  template <class T>
  void Optional(std::string_view name, base::Ref<T>& value) {
    _isOptional = true;
    (*this)(name, value);
    _isOptional = false;
  }

 protected:
  bool IsOptional() const { return _isOptional; }  // whether the current field is optional

  virtual void Visit(std::string_view name, bool& value) = 0;
  virtual void Visit(std::string_view name, int& value) = 0;
  virtual void Visit(std::string_view name, float& value) = 0;
  virtual void Visit(std::string_view name, std::string& value) = 0;
  virtual void Visit(std::string_view name, base::Vec2& value) = 0;
  virtual void Visit(std::string_view name, base::Colour& value) = 0;
  virtual void Visit(std::string_view name, base::Insets& value) = 0;
  virtual void Visit(std::string_view name, base::Curve& value) = 0;
  virtual void Visit(std::string_view name, Template& value) = 0;
  virtual void Visit(std::string_view name, base::Ref<Node>& value) = 0;
  virtual void Visit(std::string_view name, EnumField& value) = 0;
  // Returns the new value of the field, which may be null. `accepts` checks whether a component has the right
  // type for the field.
  virtual Component* VisitComponent(std::string_view name, Component* value, bool (*accepts)(Component&)) = 0;
  virtual void VisitRecord(std::string_view name, void (*describe)(void*, Fields&), void* record) = 0;
  virtual void VisitList(std::string_view name, ListField& list) = 0;

 private:
  bool _isOptional = false;
};

}  // namespace engine

#include "engine/scene/fields_inline.h"
