// Reads records and layouts from the packs of live events.
#pragma once

#include "base/text.h"
#include "core/device/screen_utils.h"
#include "engine/scene/fields.h"
#include "ui/packs/pack.h"

namespace events {

// These functions return false if the record or layout is missing or invalid.
template <class T>
bool ReadPackRecord(const ui::Pack& pack, std::string_view path, T& record) {
  auto read = path.empty() ? std::nullopt : pack.Record<T>(path);
  if (read) record = *std::move(read);
  return read.has_value();
}

template <class Component>
bool ReadPackLayout(const ui::Pack& pack, std::string_view path, engine::Template& layout) {
  if (!pack.HasLayout<Component>(path)) return false;
  layout = pack.Layout(path);
  return true;
}

// Returns the error for a part of a pack that is missing at `path`, or that has no path.
inline std::string DescribeMissingPart(std::string_view partName, const std::string& path) {
  return base::Format("Has no {0}{1}", partName, path.empty() ? "Path" : "");
}

// Base class for the record that lists the layouts in a banner pack. Derived classes must define a
// RecordName.
struct BannerPaths {
  std::string BannerPhonePath, BannerTabletPath;

  void Describe(engine::Fields& fields) {
    fields("phone", BannerPhonePath);
    fields("tablet", BannerTabletPath);
  }
  const std::string& GetBannerPath() const {
    return core::ScreenUtils::IsTablet() && !BannerTabletPath.empty() ? BannerTabletPath : BannerPhonePath;
  }
};

// Reads a banner pack. Returns an error for the first missing part, or an empty string if nothing is missing.
template <class Banner, class Data>
std::string_view ReadBannerPack(ui::Pack& pack, Data& data, engine::Template& view) {
  if (!ReadPackRecord(pack, Data::RecordName, data)) return "Has no BannerData";
  if (data.GetBannerPath().empty()) return "Has no BannerView path";
  if (!ReadPackLayout<Banner>(pack, data.GetBannerPath(), view)) return "Has no BannerView";
  if (!pack.Texts()) return "Has no Localization";
  return pack.Colours() ? "" : "Has no Themes";
}

}  // namespace events
