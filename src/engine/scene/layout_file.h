// A layout or settings file, parsed once and built as often as wanted, together with the layouts it uses.
#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/scene/node.h"

namespace engine {

class Fields;

class LayoutFile {
 public:
  static constexpr std::size_t MostBytes = 1 << 20;
  // Both throw LayoutError.
  static std::shared_ptr<const LayoutFile> Load(Engine& engine, const std::string& name);
  static std::shared_ptr<const LayoutFile> Parse(Engine& engine, std::string name, std::string text);

  std::string NodeName() const;  // of the root
  // Its nodes with all fields read and references wired, not yet in the tree: the caller gives them a parent.
  std::unique_ptr<Node> Build(Engine& engine) const;
  void ReadRecord(Engine& engine, std::string_view rootElement, void (*describe)(void*, Fields&),
                  void* record) const;

  struct Content;  // see xml_fields.h
  const Content& GetContent() const { return *_content; }
  explicit LayoutFile(std::unique_ptr<const Content> content);
  ~LayoutFile();

 private:
  std::unique_ptr<const Content> _content;
};

}  // namespace engine
