// Decides which server responses are accepted, and merges them into a single stored response. This is
// necessary because the server leaves out what the client already knows.
#pragma once

#include <optional>
#include <string_view>

#include "features/tournaments/wire/responses.h"

namespace tournaments {

// Only parses the text, without checking whether the response is acceptable.
std::optional<BackendSingleResponse> ParseBackendResponse(std::string_view text);

// Parses a response. Returns std::nullopt if it is invalid or can't be merged into the stored one, for
// example because it updates a different tournament.
std::optional<BackendSingleResponse> BuildResponseData(
    std::string_view text, const std::optional<BackendSingleResponse>& storedResponse);

// Merges a response into the stored one. Returns std::nullopt if it updates or ends a different tournament.
std::optional<BackendSingleResponse> MergeResponse(std::optional<BackendSingleResponse> storedResponse,
                                                   BackendSingleResponse response);

}  // namespace tournaments
