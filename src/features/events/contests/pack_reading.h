// For a contest's CheckPack. A pack has a record that names the rest of what is in it.
#pragma once

#include "core/device/screen_utils.h"
#include "engine/scene/fields.h"
#include "ui/packs/pack.h"

namespace events {

// Both answer whether the pack has it.
template <class T>
bool TakeRecord(const ui::Pack& pack, std::string_view path, T& record) {
  auto read = path.empty() ? std::nullopt : pack.Record<T>(path);
  if (read) record = *std::move(read);
  return read.has_value();
}

template <class Component>
bool TakeLayout(const ui::Pack& pack, std::string_view path, engine::Template& layout) {
  if (!pack.HasLayout<Component>(path)) return false;
  layout = pack.Layout(path);
  return true;
}

// A module derives the record of its banner pack, and gives it a RecordName.
struct ContestBannerData {
  std::string BannerPhonePath, BannerTabletPath;

  void Describe(engine::Fields& fields) {
    fields("phone", BannerPhonePath);
    fields("tablet", BannerTabletPath);
  }
  const std::string& GetBannerPath() const {
    return core::ScreenUtils::IsTablet() && !BannerTabletPath.empty() ? BannerTabletPath : BannerPhonePath;
  }
};

// The first thing that a banner pack lacks, or nothing.
template <class Banner, class Data>
std::string_view TakeBanner(ui::Pack& pack, Data& data, engine::Template& view) {
  if (!TakeRecord(pack, Data::RecordName, data)) return "Has no BannerData";
  if (data.GetBannerPath().empty()) return "Has no BannerView path";
  if (!TakeLayout<Banner>(pack, data.GetBannerPath(), view)) return "Has no BannerView";
  if (!pack.Texts()) return "Has no Localization";
  return pack.Colours() ? "" : "Has no Themes";
}

}  // namespace events
