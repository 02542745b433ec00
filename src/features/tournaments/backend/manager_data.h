// Stores the user token, the merged server responses, and the player data that the server already has. The
// setters also save their values.
#pragma once

#include <optional>
#include <string>

#include "core/saves/data_provider.h"
#include "features/tournaments/wire/responses.h"
#include "features/tournaments/wire/stored.h"

namespace tournaments {

class TournamentsManagerData {
 public:
  explicit TournamentsManagerData(core::IDataProvider& store);

  const std::string& UserToken() const { return _userToken; }
  void SetUserToken(std::string token);
  // All server responses so far, merged into one.
  const std::optional<BackendSingleResponse>& SingleResponse() const { return _singleResponse; }
  void SetSingleResponse(std::optional<BackendSingleResponse> response);
  void MarkResponseOld();  // doesn't save the change
  const std::optional<LastRequestData>& LastRequest() const { return _lastRequest; }
  void SetLastRequest(std::optional<LastRequestData> request);

  void Clear();

 private:
  core::IDataProvider& _store;
  std::string _userToken;
  std::optional<BackendSingleResponse> _singleResponse;
  std::optional<LastRequestData> _lastRequest;
};

}  // namespace tournaments
