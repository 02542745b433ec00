/*
 * Runs one catalogue request at a time. Update() sends the current ETag, ProcessResponse() judges
 * the response, and FinishUpdate() ends the update and tells the subscribers.
 */
#include "content/profile/catalogue_updater.h"

#include "content/network/http_values.h"

namespace content {

void CatalogueUpdater::Update() {
  if (_isUpdating) {
    if (_settings.FailsIfAlreadyUpdating) OnUpdated.Invoke(false);
    return;
  }
  _isUpdating = true;
  const auto onResponse = [this](const ENetworkRequestSucceedResult& response) {
    FinishUpdate(ProcessResponse(response));
  };
  const auto onFailed = [this](const ENetworkRequestFailedResult&) { FinishUpdate(false); };
  _settings.Request(_etag, _request.WhileAlive(onResponse), _request.WhileAlive(onFailed));
}

void CatalogueUpdater::Abort() {
  // Drops the callbacks first, so a late response can't finish the update a second time.
  _request.Clear();
  if (_isUpdating) FinishUpdate(false);
}

bool CatalogueUpdater::ProcessResponse(const ENetworkRequestSucceedResult& response) {
  if (response.ResponseCode == NotModifiedStatus) return true;
  const Verdict verdict = _settings.Accept(response);
  if (verdict == Verdict::Accepted) StoreCatalogue(response);
  return verdict != Verdict::Unreadable;
}

void CatalogueUpdater::StoreCatalogue(const ENetworkRequestSucceedResult& response) {
  const std::string etag = response.Header("x-vard-etag");
  // The ETag in memory follows the accepted catalogue even if writing fails. The stored one then
  // stays as it was, matching the older file.
  if (!etag.empty() || _settings.ClearsEtagIfMissing) _etag = etag;
  const bool isWritten = _settings.Write(response.Body());
  if (isWritten && !etag.empty()) _settings.StoreEtag(etag);
}

void CatalogueUpdater::FinishUpdate(bool isSuccess) {
  // Reset before the subscribers are called, so that they can start another update.
  _isUpdating = false;
  OnUpdated.Invoke(isSuccess);
  if (_settings.NotifiesSubscribersOnlyOnce) OnUpdated.UnsubscribeAll();
}

}  // namespace content
