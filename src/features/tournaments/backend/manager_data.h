// Who is logged in, and where the talk with the server stands. Each value is stored when it is set.
#pragma once

#include <optional>
#include <string>

#include "core/saves/data_provider.h"
#include "features/tournaments/wire/replies.h"
#include "features/tournaments/wire/stored.h"

namespace tournaments {

class TournamentsManagerData {
 public:
  explicit TournamentsManagerData(core::IDataProvider& store);

  const std::string& UserToken() const { return _userToken; }
  void SetUserToken(std::string token);
  // All replies so far, merged.
  const std::optional<BackendSingleResponse>& SingleResponse() const { return _singleResponse; }
  void SetSingleResponse(std::optional<BackendSingleResponse> reply);
  void MarkResponseOld();  // in memory only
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
