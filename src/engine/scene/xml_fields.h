// Reads described fields from an XML element. Only for the sources of layouts.
#pragma once

#include <map>
#include <memory>
#include <pugixml.hpp>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/fields.h"
#include "engine/scene/layout_file.h"
#include "engine/scene/theme_colours.h"

namespace engine {

struct LayoutFile::Content {
  std::string name;
  std::string text;
  pugi::xml_document document;
  std::map<std::string, std::shared_ptr<const LayoutFile>, std::less<>> used;

  // "layouts/cell.xml:12: reason"; at the attribute when one is named.
  [[noreturn]] void Fail(pugi::xml_node element, std::string_view attribute, const std::string& reason) const;
  [[noreturn]] void FailAt(std::ptrdiff_t offset, const std::string& reason) const;
};

// The named nodes of one file, and the files used in it by the name that they have there.
struct LayoutNames {
  struct Entry {
    std::string_view name;
    Node* node = nullptr;
    std::unique_ptr<LayoutNames> used;
  };
  std::vector<Entry> entries;
  // Of the layout that this one is with changes; what it names itself hides the same names there.
  std::unique_ptr<LayoutNames> base;
};

// A required reference that an element leaves out. A `use` around it may still give it.
struct MissingReference {
  std::string field;
  const LayoutFile::Content* file;
  pugi::xml_node element;
};

class XmlFields final : public Fields {
 public:
  struct Context {
    Engine& engine;
    const LayoutFile::Content& file;
    const LayoutNames* names = nullptr;           // none: a record, which has no nodes to refer to
    std::vector<ThemeColour>* colours = nullptr;  // where those with "@" are noted; none: they are errors
    std::vector<MissingReference>* missing = nullptr;  // of the component being read
  };
  XmlFields(const Context& context, pugi::xml_node element, std::string way = {});
  // Whatever was not asked for is an error.
  void Finish() const;
  void FinishAttributes() const;  // the children are no fields
  bool Has(std::string_view name) const;
  [[noreturn]] void Fail(std::string_view attribute, const std::string& reason) const;

 private:
  void Visit(std::string_view name, bool& value) override;
  void Visit(std::string_view name, int& value) override;
  void Visit(std::string_view name, float& value) override;
  void Visit(std::string_view name, std::string& value) override;
  void Visit(std::string_view name, base::Vec2& value) override;
  void Visit(std::string_view name, base::Colour& value) override;
  void Visit(std::string_view name, base::Insets& value) override;
  void Visit(std::string_view name, base::Curve& value) override;
  void Visit(std::string_view name, Template& value) override;
  void Visit(std::string_view name, base::Ref<Node>& value) override;
  void Visit(std::string_view name, EnumField& value) override;
  Component* VisitComponent(std::string_view name, Component* value, bool (*accepts)(Component&)) override;
  void VisitRecord(std::string_view name, void (*describe)(void*, Fields&), void* record) override;
  void VisitList(std::string_view name, ListField& list) override;

  // The text of an attribute, which counts as read; none when it is not there.
  const char* Take(std::string_view name);
  template <class T>
  void Read(std::string_view name, T& value, std::optional<T> (*parse)(std::string_view), const char* kind);
  // As Take, and notes a required one that is left out.
  const char* TakeReference(std::string_view name, bool isSet);
  Node& FindNode(std::string_view name, std::string_view text) const;
  std::string WayTo(std::string_view name) const;

  struct Attribute {
    std::string_view name;
    const char* text;
    bool isRead;
  };
  Context _context;
  pugi::xml_node _element;
  std::string _way;
  std::vector<Attribute> _attributes;
  std::vector<std::string_view> _readChildren;
};

}  // namespace engine
