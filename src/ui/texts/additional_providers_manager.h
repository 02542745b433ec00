// Stores the strings that features and packs add to those of the game. Each event, for example, adds its
// strings under its own type. If several strings of a type have the same key, the first one that was added is
// used. A search through all types returns the string with the highest priority.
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
