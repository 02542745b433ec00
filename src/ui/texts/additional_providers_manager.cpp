#include "ui/texts/additional_providers_manager.h"

#include <algorithm>
#include <set>

namespace ui {

bool AdditionalProvidersManager::AddProvider(std::unique_ptr<Provider> provider) {
  if (!provider || HasProvider(provider->ProviderName, provider->InternalName)) return false;
  _providers.push_back(provider.get());
  _additionalProviders[provider->ProviderName].push_back(std::move(provider));
  UpdatePriorityOrder();
  return true;
}

bool AdditionalProvidersManager::TryRemoveProvider(std::string_view type) {
  const auto group = _additionalProviders.find(type);
  if (group == _additionalProviders.end()) return false;
  _additionalProviders.erase(group);
  UpdatePriorityOrder();
  return true;
}

bool AdditionalProvidersManager::TryRemoveProvider(std::string_view type, std::string_view providerName) {
  if (!HasProvider(type, providerName)) return false;
  std::erase_if(_additionalProviders.find(type)->second,
                [&](const auto& provider) { return provider->InternalName == providerName; });
  UpdatePriorityOrder();
  return true;
}

bool AdditionalProvidersManager::HasProvider(std::string_view type, std::string_view providerName) const {
  const auto group = _additionalProviders.find(type);
  return group != _additionalProviders.end() && std::ranges::any_of(group->second, [&](const auto& provider) {
           return provider->InternalName == providerName;
         });
}

void AdditionalProvidersManager::SetLanguageCode(std::string_view languageCode) {
  for (Provider* provider : _providers) provider->SetActualLocalization(languageCode);
}

const std::string* AdditionalProvidersManager::TryGetValueByKey(std::string_view key,
                                                                std::string_view type) const {
  const auto group = _additionalProviders.find(type);
  if (group == _additionalProviders.end()) return nullptr;
  for (const auto& provider : group->second)
    if (const std::string* text = provider->TryGetValue(key)) return text;
  return nullptr;
}

const std::string* AdditionalProvidersManager::TryGetValueByKey(std::string_view key) const {
  for (const Provider* provider : _providers)
    if (const std::string* text = provider->TryGetValue(key)) return text;
  return nullptr;
}

// Sorts the providers by priority. Providers with the same priority stay in the order they were added.
void AdditionalProvidersManager::UpdatePriorityOrder() {
  std::set<const Provider*> existing;
  for (const auto& [type, group] : _additionalProviders)
    for (const auto& provider : group) existing.insert(provider.get());
  std::erase_if(_providers, [&](const Provider* provider) { return !existing.contains(provider); });
  std::ranges::stable_sort(_providers, std::greater(), &Provider::ProviderPriority);
}

}  // namespace ui
