// Strings added by features and packs, grouped by type (e.g. one per event). A search within one type returns
// the string that was added first. A search of all types returns the one with the highest priority.
#pragma once

#include <map>
#include <memory>
#include <vector>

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
  // By type. Within a type, the providers are in the order in which they were added.
  std::map<std::string, std::vector<std::unique_ptr<Provider>>, std::less<>> _additionalProviders;
  std::vector<Provider*> _providers;  // all providers, the highest priority first
};

}  // namespace ui
