#pragma once

namespace brisnel {

/// The status codes that mean something to the game.
enum HttpStatus {
    HTTP_0_UNKNOWN = 0,
    HTTP_200_OK = 200,
    HTTP_201_CREATED = 201,
    HTTP_202_ACCEPTED = 202,
    HTTP_400_BAD_REQUEST = 400,
    HTTP_401_UNAUTHORIZED = 401,
    HTTP_403_FORBIDDEN = 403,
    HTTP_404_NOT_FOUND = 404,
    HTTP_409_CONFLICT = 409,
    HTTP_410_GONE = 410,
    HTTP_500_INTERNAL_SERVER_ERROR = 500,
};

/// The server is well, and doesn't want to.
constexpr bool isRefusal(int status) {
    return status >= HTTP_400_BAD_REQUEST && status < HTTP_500_INTERNAL_SERVER_ERROR;
}

} // namespace brisnel
