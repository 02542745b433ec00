// An open package. Its functions take and return names without the package's prefix. To open a package, use
// the class Assets.
//
// A package may contain a table with settings for its pictures:
//
//   <Pictures>
//     <picture name="shapes/ribbon" border="0 0 12 12" pivot="0.5 1"/>
//   </Pictures>
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/files.h"
#include "base/ref.h"
#include "base/vdr/vdr_content.h"
#include "base/vdr/vdr_mapping.h"
#include "base/vdr/vdr_package_parser.h"
#include "engine/draw/decoding.h"

namespace engine {

class ContentPackage : public base::Tracked {
 public:
  static constexpr int ShippedPackage = 0;  // the number of all packages that ship with the game

  // Opens a file or the bytes of a package. `name` is the path of the file, or a name for the log. If the
  // content isn't a valid package, logs an error and returns null.
  template <class Content>
  static std::unique_ptr<ContentPackage> Open(Engine& engine, std::string name, Content&& content,
                                              int number) {
    std::unique_ptr<ContentPackage> package(new ContentPackage(engine, std::move(name), number));
    package->_tag = base::MakeContentTag(content);
    if (package->_parser.Initialize(std::forward<Content>(content))) return package;
    package->LogInvalidPackage();
    return nullptr;
  }

  int Number() const { return _number; }  // unique, unless it is ShippedPackage
  // Returns a prefix such as "packs/3/", or an empty string for packages that ship with the game. Prefixes
  // are never reused.
  const std::string& Prefix() const { return _prefix; }
  const std::string& Tag() const { return _tag; }  // identifies the content, see base::MakeContentTag
  std::vector<std::string> Names() const;
  // Searches for an asset with this name, then for one with this name without its extension. Returns the name
  // that was found, or an empty string.
  std::string_view Find(std::string_view name) const;
  bool Has(std::string_view name) const { return !Find(name).empty(); }
  // Returns the name of the first asset of a type, or an empty string if there is none. The type can be
  // "Picture", "Sound", "Font" or the name of a settings record. If it is a component type, returns the first
  // layout whose outermost node has a component of this type or of a derived type.
  std::string FindFirstOfType(std::string_view type) const;

  std::optional<base::Bytes> Read(std::string_view name) const;
  // Returns the content of an asset, like Read. Assets that ship with the game are mapped into memory instead
  // of being copied, if possible.
  std::optional<base::OwnedBytes> ReadOrMap(std::string_view name) const;
  // Creates a picture that belongs to the caller and can outlive the package. Returns null if the picture is
  // missing or damaged.
  std::unique_ptr<Picture> MakePicture(std::string_view name) const;

 private:
  ContentPackage(Engine& engine, std::string name, int number);
  void LogInvalidPackage() const;
  const PictureSettings& GetPictureSettings(std::string_view picture) const;
  const std::vector<base::VdrContentResource>& Resources() const;
  void ReadPictureTable(std::vector<PictureSettings>& table) const;
  bool IsOfType(const base::VdrContentResource& resource, std::string_view type) const;
  bool IsLayoutOfType(std::string_view name, std::string_view type) const;

  Engine& _engine;
  std::string _name;
  int _number;
  std::string _prefix;
  std::string _tag;
  base::VDRPackageParser _parser{base::PackageParserKind::Quick};
  // Both lists are read on first use.
  mutable std::optional<std::vector<base::VdrContentResource>> _resources;
  mutable std::optional<std::vector<PictureSettings>> _pictureSettings;
};

// Returns the package prefix of a name, or an empty string for an asset that ships with the game.
std::string_view PackPrefixOf(std::string_view name);

// Removes the last extension of a name: "a/b.asset" becomes "a/b".
std::string_view WithoutExtension(std::string_view name);

}  // namespace engine
