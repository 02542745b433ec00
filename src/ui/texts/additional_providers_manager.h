// Strings added by features and packs, grouped by type (e.g. one per event). Within a type, the first string
// that was added wins; across types, the highest priority wins.
#pragma once

#include <map>
#include <memory>

#include "ui/texts/localization_text_file_provider.h"

namespace ui {

class AdditionalProvidersManager {
 public:
  using Provider = AdditionalLocalizationTextFileProvider;

  // Returns false and destroys the provider if its type already has a provider with this name.
  bool AddProvider(std::unique_ptr<Provider> provider);
  bool TryRemoveProvider(std::string_view type);
  bool TryRemoveProvider(std::string_view type, std::string_view providerName);
  // Also returns true if the type had providers, but all of them were removed by name.
  bool HasProvider(std::string_view type) const { return _additionalProviders.contains(type); }
  bool HasProvider(std::string_view type, std::string_view providerName) const;

  void SetLanguageCode(std::string_view languageCode);

  const std::string* TryGetValueByKey(std::string_view key, std::string_view type) const;
  const std::string* TryGetValueByKey(std::string_view key) const;

 private:
  using Group = std::vector<std::unique_ptr<Provider>>;
  void UpdatePriorityOrder();

  std::map<std::string, Group, std::less<>> _additionalProviders;
  std::vector<Provider*> _providers;
};

}  // namespace ui
