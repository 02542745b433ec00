#include "fuzz/frame/container_tree.h"

#include <cmath>
#include <map>

#include "base/files.h"
#include "serialization/reader.h"

namespace fuzz {

namespace {
using namespace serialization;
using core::Json;

constexpr std::size_t SchemaStart = 19, SchemaLengthAt = 9;
constexpr int MaxValues = 100'000;

struct StoredShape {
  std::uint8_t id = 0;
  // The key type, if the collection has one, and the element type. Empty if this isn't a collection.
  std::vector<StoredShape> parts;

  bool IsCollection() const { return id >= TypeArray && id <= TypeDictionary; }
  bool IsText() const { return id == TypeString || (parts.size() == 1 && parts[0].id == TypeByte); }
};

// Calls `visit` with a 0 of the C++ type that this type id stands for. Does nothing if the type isn't a
// number.
void WithNumber(std::uint8_t type, const auto& visit) {
  const auto tryEach = [&](auto... zeros) {
    ((type == TypeOfNumber<decltype(zeros)>() ? visit(zeros) : void()), ...);
  };
  tryEach(false, std::uint8_t{}, std::int16_t{}, std::uint16_t{}, 0, 0u, std::int64_t{}, std::uint64_t{},
          0.f);
}

class ContainerTree {
 public:
  explicit ContainerTree(std::string_view container) : _container(container), _in(base::AsBytes(container)) {}

  std::optional<std::string> Change(const std::function<Json(const Json&)>& change) {
    if (_container.size() <= SchemaStart || _container[0] != FormatVersion) return std::nullopt;
    const std::size_t schemaEnd =
        SchemaStart + base::LoadNumber<std::uint16_t>(&base::AsBytes(_container)[SchemaLengthAt]);
    while (Position() < SchemaStart) _in.Get<std::uint8_t>();
    while (Position() < schemaEnd && !_in.Failed()) ReadClass();
    const StoredShape root{_in.Get<std::uint8_t>()};
    if (root.id >= TypeBool) return std::nullopt;
    _out = _container.substr(0, Position());
    const Json tree = Read(root);
    if (_in.Failed()) return std::nullopt;
    Write(root, change(tree));
    return _out;
  }

 private:
  std::size_t Position() const { return _container.size() - _in.RemainingBytes(); }

  void ReadClass() {
    auto& fields = _classes[_in.Get<std::uint8_t>()];
    for (int left = _in.Get<std::uint8_t>(); left > 0; --left) {
      const int index = _in.Get<std::uint8_t>();
      fields.emplace_back(std::to_string(index), ReadShape());
    }
  }

  StoredShape ReadShape() {
    const Reader::Item item(_in);
    StoredShape shape{_in.Get<std::uint8_t>()};
    if (shape.id == TypeDictionary) shape.parts.push_back(ReadShape());
    if (shape.IsCollection()) shape.parts.push_back(ReadShape());
    return shape;
  }

  Json Read(const StoredShape& shape) {
    const Reader::Item item(_in);
    if (_in.Failed()) return {};
    if (shape.IsText()) {
      base::Bytes bytes;
      _in.GetNumbers(bytes);
      return std::string(base::AsText(bytes));
    }
    if (shape.IsCollection()) {
      Json::List items;
      for (std::size_t left = _in.GetCount(); left > 0 && !_in.Failed(); --left)
        items.push_back(shape.parts.size() == 1 ? Read(shape.parts[0])
                                                : Json::List{Read(shape.parts[0]), Read(shape.parts[1])});
      return items;
    }
    if (shape.id < TypeBool) {
      Json::Object fields;
      for (const auto& [name, field] : _classes[shape.id]) fields.emplace_back(name, Read(field));
      return fields;
    }
    Json number;
    WithNumber(shape.id, [&]<class T>(T) {
      number = static_cast<std::conditional_t<std::is_integral_v<T>, std::int64_t, double>>(_in.Get<T>());
    });
    return number;
  }

  // Limit the depth, because a class may contain itself.
  void Write(const StoredShape& shape, const Json& value, int depth = 0) {
    if (depth > 32 || ++_written > MaxValues) return;
    if (shape.IsText()) {
      const std::string text = value.AsText().value_or("").substr(0, UINT16_MAX);
      Append(static_cast<std::uint16_t>(text.size()));
      _out += text;
    } else if (shape.IsCollection()) {
      Append(static_cast<std::uint16_t>(value.Items().size()));
      for (const Json& item : value.Items())
        for (std::size_t i = 0; i < shape.parts.size(); ++i)
          Write(shape.parts[i], shape.parts.size() == 2 && i < item.Items().size() ? item.Items()[i] : item,
                depth + 1);
    } else if (shape.id < TypeBool) {
      for (const auto& [name, field] : _classes[shape.id]) Write(field, value.Get(name), depth + 1);
    } else {
      WithNumber(shape.id, [&]<class T>(T) {
        Append(std::is_integral_v<T> ? static_cast<T>(value.AsInteger().value_or(0))
                                     : static_cast<T>(value.AsNumber().value_or(NAN)));
      });
    }
  }

  template <class T>
  void Append(T number) {
    std::array<std::uint8_t, sizeof(T)> bytes;
    base::StoreNumber(bytes.data(), number);
    _out += base::AsText(bytes);
  }

  std::string_view _container;
  Reader _in;
  std::map<std::uint8_t, std::vector<std::pair<std::string, StoredShape>>> _classes;
  std::string _out;
  int _written = 0;
};
}  // namespace

std::optional<std::string> ChangeContainer(std::string_view container,
                                           const std::function<Json(const Json&)>& change) {
  return ContainerTree(container).Change(change);
}

}  // namespace fuzz
