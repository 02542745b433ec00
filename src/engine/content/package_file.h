// An open package file, with the table that says what is special about its pictures:
//
//   <Pictures>
//     <picture name="shapes/ribbon" border="0 0 12 12" pivot="0.5 1"/>
//   </Pictures>
#pragma once

#include "base/vdr/vdr_content.h"
#include "base/vdr/vdr_mapping.h"
#include "base/vdr/vdr_package_parser.h"
#include "engine/content/assets.h"

namespace engine {

struct PictureSettings {
  std::string name;
  base::Insets border;  // canvas units, like all here
  base::Vec2 pivot{0.5f, 0.5f};
  float scale = 0;  // pixels that make a unit; 0: what the file says, or else 4
  void Describe(Fields& fields);
};

// From a PNG or JPEG file; none when it is damaged, with a log line that names it.
std::unique_ptr<Picture> DecodePicture(Engine& engine, base::Bytes file, std::string_view name,
                                       const PictureSettings& settings);

class PackageFile final : public ContentPackage {
 public:
  PackageFile(Engine& engine, std::string name, int number);
  // False, with a log line, when this is no package.
  template <class Content>
  bool Open(Content&& content) {
    _tag = base::TagOf(content);
    return _parser.Initialize(std::forward<Content>(content)) || Refuse();
  }

  int Number() const override { return _number; }
  const std::string& Prefix() const override { return _prefix; }
  const std::string& Tag() const override { return _tag; }
  std::vector<std::string> Names() const override;
  std::optional<base::Bytes> Read(std::string_view name) const override;
  bool Has(std::string_view name) const override { return !Find(name).empty(); }
  std::string FirstOf(std::string_view type) const override;
  std::unique_ptr<Picture> MakePicture(std::string_view name) const override;

  // As Read, but what was shipped stays in its file.
  std::optional<base::HeldBytes> Hold(std::string_view name) const;

  // The name that it has here: as it was asked for, or without its extension. Empty when there is none.
  std::string_view Find(std::string_view name) const;

 private:
  const PictureSettings& SettingsOf(std::string_view picture) const;
  bool Refuse() const;
  const std::vector<base::VdrContentResource>& Resources() const;
  void ReadPictureTable(std::vector<PictureSettings>& table) const;
  bool IsOf(const base::VdrContentResource& resource, std::string_view type) const;

  Engine& _engine;
  std::string _name;  // the file's
  int _number;
  std::string _prefix;
  std::string _tag;
  base::VDRPackageParser _parser{base::VdrParserKind::Quick};
  // Read when first asked for.
  mutable std::optional<std::vector<base::VdrContentResource>> _resources;
  mutable std::optional<std::vector<PictureSettings>> _pictures;
};

// A name without its last extension: "a/b.asset" is "a/b".
std::string_view WithoutExtension(std::string_view name);

}  // namespace engine
