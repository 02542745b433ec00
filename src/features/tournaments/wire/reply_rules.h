// Decides which server responses are accepted, and merges them. The server leaves out what the client already
// knows, so all responses are merged into a single stored one.
#pragma once

#include <optional>
#include <string_view>

#include "features/tournaments/wire/replies.h"

namespace tournaments {

// Only parses the text, without checking whether the response is acceptable.
std::optional<BackendSingleResponse> ReadReply(std::string_view text);

// Returns std::nullopt if the text isn't a valid response, or if the response doesn't fit the stored one.
std::optional<BackendSingleResponse> BuildResponseData(std::string_view text,
                                                       const std::optional<BackendSingleResponse>& stored);

// Returns std::nullopt if the response updates or ends a different tournament than the stored one.
std::optional<BackendSingleResponse> MergeResponse(std::optional<BackendSingleResponse> stored,
                                                   BackendSingleResponse reply);

}  // namespace tournaments
