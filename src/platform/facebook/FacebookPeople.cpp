#include "platform/facebook/FacebookPeople.h"

#include "platform/core/Find.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>

namespace platform {
namespace {

using nlohmann::json;

FacebookPeople::Person personOf(const json& known) {
    return {known.at("id"), known.at("name")};
}

/// What everybody may know of somebody.
json publicDataOf(const json& person) {
    json data;
    for (const char* key : {"id", "name", "first_name", "last_name", "gender", "locale"})
        data[key] = person.at(key);
    return data;
}

std::size_t numberIn(const FacebookPeople::Parameters& parameters, const char* key, std::size_t number) {
    const std::string digits = valueIn(parameters, key);
    std::from_chars(digits.data(), digits.data() + digits.size(), number);
    return number;
}

/// A part of a list, with the way to the next part.
json pageOf(const json& all, std::string_view path, const FacebookPeople::Parameters& parameters) {
    constexpr std::size_t usualLimit = 25;
    const std::size_t limit = numberIn(parameters, "limit", usualLimit);
    const std::size_t start = std::min(numberIn(parameters, "offset", 0), all.size());
    const std::size_t end = start + std::min(limit, all.size() - start);
    json page{{"data", json::array()}};
    for (std::size_t index = start; index < end; ++index)
        page["data"].push_back(all[index]);
    if (end < all.size())
        page["paging"]["next"] = fmt::format("{}?limit={}&offset={}", path, limit, end);
    return page;
}

} // namespace

FacebookPeople::FacebookPeople() {
    _accounts.resume();
    for (const files::Path& file : files::list(files::applicationDirectory() / "facebook"))
        if (file.extension() == ".json")
            _people[file.stem()] = json::parse(files::read(file));
    if (!player().empty() && !_people.contains(player()))
        signOut();
}

std::vector<FacebookPeople::Person> FacebookPeople::accounts() const {
    std::vector<Person> all;
    for (const auto& [id, person] : _people)
        if (person.contains("friends"))
            all.push_back(personOf(person));
    return all;
}

std::vector<FacebookPeople::Person> FacebookPeople::friendsToInvite() const {
    std::vector<Person> all;
    const json player = me();
    for (const std::string id : player.at("friends"))
        if (const json person = find(id); !person.contains("score"))
            all.push_back(personOf(person));
    return all;
}

json FacebookPeople::find(const std::string& id) const try {
    json person = _people.at(id);
    person.update(_accounts.read(id));
    return person;
} catch (const files::Unreadable& error) {
    throw FacebookError("Timeout", error.what());
}

bool FacebookPeople::hasPermission(const std::string& permission) const {
    const json granted = me().at("permissions");
    return std::find(granted.begin(), granted.end(), permission) != granted.end();
}

void FacebookPeople::grant(const std::string& permission) {
    json all = me().at("permissions");
    all.push_back(permission);
    change("permissions", all);
}

json FacebookPeople::get(std::string_view path, const Parameters& parameters) const {
    constexpr std::string_view likesPath = "me/likes";
    path.remove_prefix(path.starts_with('/') ? 1 : 0);
    if (path == "me")
        return publicDataOf(me());
    if (path == "me/permissions")
        return permissions();
    if (path.ends_with("/scores"))
        return pageOf(scores(), path, parameters);
    if (path.starts_with(likesPath))
        return pageOf(likes(path.substr(likesPath.size())), path, parameters);
    if (const json* person = findIn(_people, path))
        return publicDataOf(*person);
    throw FacebookError("GraphMethodException", "There is nothing at this path");
}

json FacebookPeople::post(std::string_view path, const Parameters& parameters) {
    if (path != "/me/scores")
        throw FacebookError("GraphMethodException", "Nothing can be posted to this path");
    change("score", numberIn(parameters, "score", 0));
    return {{"success", true}};
}

json FacebookPeople::permissions() const {
    json granted;
    const json player = me();
    for (const std::string permission : player.at("permissions"))
        granted[permission] = 1;
    return {{"data", {granted}}};
}

/// Those of the player and of all friends who play.
json FacebookPeople::scores() const {
    json all = json::array();
    const auto add = [&all](const json& person) {
        if (person.contains("score"))
            all.push_back({{"score", person["score"]}, {"user", {{"id", person["id"]}, {"name", person["name"]}}}});
    };
    const json player = me();
    add(player);
    for (const std::string id : player.at("friends"))
        add(find(id));
    return all;
}

/// All pages that the player likes, or the one of "/ID" if it is among them.
json FacebookPeople::likes(std::string_view page) const {
    json all = json::array();
    const json player = me();
    for (const std::string id : player.at("likes"))
        if (page.size() <= 1 || page.substr(1) == id)
            all.push_back({{"id", id}});
    return all;
}

} // namespace platform
