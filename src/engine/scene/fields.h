// The fields that a designer sets, named once. The same list loads a layout or a settings file, copies a
// template and answers the driver's questions.
//
//   void Describe(Fields& fields) override {
//     fields("digit", _digit);            // Ref<Text>:  digit="#digit"
//     fields("repeatTime", _repeatTime);  // float, with its default at the member
//     fields("kind", _kind);              // an enumerator by name, see base/enum_names.h
//     fields("row", _rows);               // std::vector of records: one child element each
//   }
//
// A record is any type with Describe. A layout that leaves out a Ref is refused, unless it is named with
// fields.Optional("badge", _badge).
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

// A thing of a package by name, loaded on first use: `Asset<Picture> icon` reads icon="icons/star".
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
  T* Get() const;  // none when there is no such thing or it is damaged; defined in assets.h
  void Unload() { _loaded = nullptr; }
  explicit operator bool() const { return !_name.empty(); }

 private:
  std::string _name;
  mutable base::Ref<T> _loaded;
};

// One list field, whatever its items are.
class ListField {
 public:
  virtual ~ListField() = default;
  virtual std::size_t Count() const = 0;
  virtual void Clear() = 0;
  virtual void AddItem(Fields& item) = 0;  // a map's entry has the field "key" besides its own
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
  void operator()(std::string_view name, base::Ref<T>& value);  // a component of the named node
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

  // A reference that a layout may leave out; the code asks before it uses it.
  template <class T>
  void Optional(std::string_view name, base::Ref<T>& value) {
    _isOptional = true;
    (*this)(name, value);
    _isOptional = false;
  }

 protected:
  bool IsOptional() const { return _isOptional; }  // of the field being visited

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
  // `accepts` tells whether a component fits the field; the answer is the component or none.
  virtual Component* VisitComponent(std::string_view name, Component* value, bool (*accepts)(Component&)) = 0;
  virtual void VisitRecord(std::string_view name, void (*describe)(void*, Fields&), void* record) = 0;
  virtual void VisitList(std::string_view name, ListField& list) = 0;

 private:
  bool _isOptional = false;
};

}  // namespace engine

#include "engine/scene/fields_inline.h"
