#include "engine/content/content_package.h"

#include <array>
#include <pugixml.hpp>

#include "base/runtime.h"
#include "engine/draw/picture.h"
#include "engine/engine.h"
#include "engine/scene/fields.h"
#include "engine/scene/layout_file.h"
#include "engine/scene/types.h"

namespace engine {

namespace {
constexpr std::string_view PictureTableName = "pictures";
constexpr std::string_view PacksFolder = "packs/";

constexpr std::array TypesByExtension{std::pair{".png", "Picture"}, std::pair{".jpg", "Picture"},
                                      std::pair{".wav", "Sound"},   std::pair{".font", "Font"},
                                      std::pair{".ttf", "Font"},    std::pair{".otf", "Font"}};
}  // namespace

std::string_view WithoutExtension(std::string_view name) {
  const std::size_t dot = name.rfind('.');
  const bool hasExtension = dot != std::string_view::npos && name.find('/', dot) == std::string_view::npos;
  return hasExtension ? name.substr(0, dot) : name;
}

std::string_view PackPrefixOf(std::string_view name) {
  if (!name.starts_with(PacksFolder)) return {};
  return name.substr(0, name.find('/', PacksFolder.size()) + 1);
}

ContentPackage::ContentPackage(Engine& engine, std::string name, int number)
    : _engine(engine),
      _name(std::move(name)),
      _number(number),
      _prefix(number == ShippedPackage ? "" : std::string(PacksFolder) + std::to_string(number) + "/") {}

void ContentPackage::LogInvalidPackage() const {
  base::LogError("Assets.Open", "missing or damaged package: " + _name);
}

std::string_view ContentPackage::Find(std::string_view name) const {
  for (const std::string_view candidate : {name, WithoutExtension(name)})
    if (_parser.ContainsHash(base::HashValue(candidate))) return candidate;
  return {};
}

std::optional<base::Bytes> ContentPackage::Read(std::string_view name) const {
  const std::string_view storedName = Find(name);
  if (storedName.empty()) return std::nullopt;
  std::optional<base::Bytes> bytes = _parser.ResourceBytes(storedName);
  if (!bytes) base::LogError("Assets.Read", "damaged file in " + _name + ": " + std::string(storedName));
  return bytes;
}

std::optional<base::OwnedBytes> ContentPackage::ReadOrMap(std::string_view name) const {
  if (_number == ShippedPackage)
    if (auto mapped = base::MapVdrResource(_name, Find(name))) return mapped;
  std::optional<base::Bytes> bytes = Read(name);
  return bytes ? std::optional(base::OwnedBytes::FromBytes(*std::move(bytes))) : std::nullopt;
}

const std::vector<base::VdrContentResource>& ContentPackage::Resources() const {
  if (_resources) return *_resources;
  const auto isContentList = [](const base::VdrContentResource& resource) {
    return resource.name == base::VdrContentData::ResourceName;
  };
  std::optional<base::VdrContentData> content = _parser.FindContent();
  _resources.emplace();
  if (content) *_resources = std::move(content->resources);
  std::erase_if(*_resources, isContentList);
  return *_resources;
}

std::vector<std::string> ContentPackage::Names() const {
  std::vector<std::string> names;
  for (const base::VdrContentResource& resource : Resources()) names.push_back(resource.name);
  return names;
}

std::string ContentPackage::FindFirstOfType(std::string_view type) const {
  for (const base::VdrContentResource& resource : Resources())
    if (IsOfType(resource, type)) return resource.name;
  return {};
}

bool ContentPackage::IsOfType(const base::VdrContentResource& resource, std::string_view type) const {
  const std::string extension = base::Path(resource.path).extension();
  for (const auto& [knownExtension, typeOfExtension] : TypesByExtension)
    if (extension == knownExtension) return typeOfExtension == type;
  return extension == ".xml" && IsLayoutOfType(resource.name, type);
}

// Returns true if the layout's outermost element is called `type`, or if it is a node with a component of
// this type.
bool ContentPackage::IsLayoutOfType(std::string_view name, std::string_view type) const {
  const std::optional<base::Bytes> text = Read(name);
  pugi::xml_document document;
  if (!text || text->size() > LayoutFile::MaxFileSize || !document.load_buffer(text->data(), text->size()))
    return false;
  const pugi::xml_node root = document.document_element();
  if (root.name() == type) return true;
  const Types& types = _engine.GetTypes();
  const TypeInfo* requestedType = types.Find(type);
  const bool isNode = root.name() == std::string_view("node");
  if (!requestedType || !isNode) return false;
  for (const pugi::xml_node child : root.children()) {
    const TypeInfo* componentType = types.Find(child.name());
    if (componentType && types.Is(*componentType, *requestedType)) return true;
  }
  return false;
}

std::unique_ptr<Picture> ContentPackage::MakePicture(std::string_view name) const {
  std::optional<base::Bytes> file = Read(name);
  return file ? DecodePicture(_engine, *std::move(file), name, GetPictureSettings(Find(name))) : nullptr;
}

const PictureSettings& ContentPackage::GetPictureSettings(std::string_view picture) const {
  static const PictureSettings defaults;
  if (!_pictureSettings) {
    _pictureSettings.emplace();
    if (Has(PictureTableName)) RunSafely("Assets.Find", [&] { ReadPictureTable(*_pictureSettings); });
  }
  const auto found = std::ranges::find(*_pictureSettings, picture, &PictureSettings::name);
  return found == _pictureSettings->end() ? defaults : *found;
}

void ContentPackage::ReadPictureTable(std::vector<PictureSettings>& table) const {
  const base::Bytes text = Read(PictureTableName).value_or(base::Bytes{});
  const auto file = LayoutFile::Parse(_engine, std::string(PictureTableName), {text.begin(), text.end()});
  const auto describe = [](void* list, Fields& fields) {
    fields("picture", *static_cast<std::vector<PictureSettings>*>(list));
  };
  file->ReadRecord(_engine, "Pictures", describe, &table);
}

}  // namespace engine
