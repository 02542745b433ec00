// A parsed layout or settings file, together with the layouts that it uses. Its nodes can be created any
// number of times. Assets::LoadLayoutFile loads files.
#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/scene/node.h"

namespace engine {

class Fields;

class LayoutFile {
 public:
  static constexpr std::size_t MaxFileSize = 1 << 20;
  // Throws LayoutError if the text is invalid or a layout that it uses is missing. Build and ReadRecord throw
  // it for wrong contents, such as unknown fields.
  static std::shared_ptr<const LayoutFile> Parse(Engine& engine, std::string name, std::string text);

  std::string NodeName() const;  // the name of the outermost node
  // Creates the nodes and sets all of their fields. The nodes don't have a parent yet, so the caller has to
  // add them to the tree.
  std::unique_ptr<Node> Build(Engine& engine) const;
  void ReadRecord(Engine& engine, std::string_view rootElement, void (*describe)(void*, Fields&),
                  void* record) const;

  struct Content;  // defined in xml_fields.h
  const Content& GetContent() const { return *_content; }
  explicit LayoutFile(std::unique_ptr<const Content> content);
  ~LayoutFile();

 private:
  std::unique_ptr<const Content> _content;
};

}  // namespace engine
