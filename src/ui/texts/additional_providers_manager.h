// The texts that features brought along, grouped by type: asked as a group in the order in which they came,
// or all together, the highest priority first.
#pragma once

#include <map>
#include <memory>

#include "ui/texts/localization_text_file_provider.h"

namespace ui {

class AdditionalProvidersManager {
 public:
  using Provider = AdditionalLocalizationTextFileProvider;

  // Refused, and gone, when its type has one of that name already.
  bool AddProvider(std::unique_ptr<Provider> provider);
  bool TryRemoveProvider(std::string_view type);
  bool TryRemoveProvider(std::string_view type, std::string_view providerName);
  // A type stays known when its last provider was removed by name.
  bool HasProvider(std::string_view type) const { return _additionalProviders.contains(type); }
  bool HasProvider(std::string_view type, std::string_view providerName) const;

  void SetLanguageCode(std::string_view languageCode);

  const std::string* TryGetValueByKey(std::string_view key, std::string_view type) const;
  const std::string* TryGetValueByKey(std::string_view key) const;

 private:
  using Group = std::vector<std::unique_ptr<Provider>>;
  void ListByPriority();

  std::map<std::string, Group, std::less<>> _additionalProviders;
  std::vector<Provider*> _providers;
};

}  // namespace ui
