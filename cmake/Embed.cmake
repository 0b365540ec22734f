# Run as a script: writes a source file that defines SYMBOL, a std::string_view of the bytes of FILE.
file(READ ${FILE} bytes HEX)
string(REGEX REPLACE "(..)" "'\\\\x\\1'," bytes "${bytes}")
file(WRITE ${SOURCE} "#include <string_view>
static constexpr char ${SYMBOL}Bytes[] = {${bytes}};
extern const std::string_view ${SYMBOL};
const std::string_view ${SYMBOL}(${SYMBOL}Bytes, sizeof ${SYMBOL}Bytes);
")
