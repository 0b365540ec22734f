#include "brisnel/common/Awards.h"

#include "platform/core/Value.h"
#include "sorbel/core/Numbers.h"

#include <cmath>

namespace brisnel {
namespace {

double finite(double amount) {
    return std::isfinite(amount) ? amount : 0;
}

} // namespace

proto::Award toAward(std::string_view name, double amount) {
    return {.name = std::string(name), .value = Value(finite(amount)).toText()};
}

double amountOf(const proto::Award& award) {
    return finite(parseNumber(award.value));
}

} // namespace brisnel
