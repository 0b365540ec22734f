#include "packer/Build.h"

#include "packer/References.h"
#include "packer/Zip.h"

#include <fmt/format.h>
#include <nlohmann/json.hpp>

#include <algorithm>
#include <atomic>
#include <fstream>
#include <mutex>
#include <span>
#include <thread>

namespace packer {

namespace {

namespace fs = std::filesystem;

struct Tier {
    const char* name;
    double scale;
};
/// The classes of screens, with the pixels that each gets for a unit of the layouts.
constexpr Tier tiers[]{{"mdpi", 1}, {"hdpi", 2}, {"xdpi", 4}};
constexpr Tier all{"all", 1};

/// Tells the next build what there is, and the build system that this one has ended.
constexpr const char* fileList = ".files";

void write(const fs::path& file, const std::string& data) {
    create_directories(file.parent_path());
    // Two sources with the same contents are made side by side.
    static std::atomic<int> count;
    const fs::path unfinished = fmt::format("{}.{}.new", file.string(), ++count);
    std::ofstream stream(unfinished, std::ios::binary);
    if (!stream.write(data.data(), std::streamsize(data.size())) || !stream.flush())
        throw SourceError({file}, "cannot be written");
    stream.close();
    rename(unfinished, file);
}

/// Runs the job for every index on all cores. Answers what went wrong.
std::vector<std::string> forEach(size_t count, const std::function<void(size_t)>& job) {
    std::atomic<size_t> next = 0;
    std::mutex mutex;
    std::vector<std::string> errors;
    const auto work = [&] {
        for (size_t index; (index = next++) < count;) {
            try {
                job(index);
            } catch (const std::exception& error) {
                const std::lock_guard lock(mutex);
                errors.emplace_back(error.what());
            }
        }
    };
    std::vector<std::jthread> threads;
    for (size_t i = 0; i < std::min<size_t>(count, std::thread::hardware_concurrency()); ++i)
        threads.emplace_back(work);
    threads.clear();
    return errors;
}

std::string hashOf(const std::string& text) {
    return fmt::format("{:016x}", std::hash<std::string>()(text));
}

/// Several files as one, each with its name and length before it.
std::string joined(const std::vector<ZipEntry>& files) {
    std::string text;
    for (const auto& [name, data] : files)
        text += fmt::format("{}\n{}\n", name, data.size()) + data;
    return text;
}

std::vector<ZipEntry> parted(const std::string& text) {
    std::vector<ZipEntry> files;
    for (size_t at = 0; at < text.size();) {
        const size_t nameEnd = text.find('\n', at), lengthEnd = text.find('\n', nameEnd + 1);
        const size_t length = std::stoul(text.substr(nameEnd + 1, lengthEnd - nameEnd - 1));
        files.push_back({text.substr(at, nameEnd - at), text.substr(lengthEnd + 1, length)});
        at = lengthEnd + 1 + length;
    }
    return files;
}

/// A file of a pack, or one outside the packs.
struct Output {
    /// Relative to the output.
    fs::path folder;
    std::vector<Product> products;
    /// Under which the game finds it; empty for a file outside the packs.
    std::string pack;
    Tier tier = all;

    std::vector<std::vector<ZipEntry>> made{products.size()};
    /// What is known once it is made.
    fs::path file{};
    uint32_t checksum = 0;
    size_t length = 0;

    bool isDownload() const { return *folder.begin() == downloads; }
};

class Builder {
public:
    Builder(const fs::path& sources, fs::path folder, std::chrono::system_clock::time_point now)
        : _content(sources), _folder(std::move(folder)),
          _now(std::chrono::duration_cast<std::chrono::seconds>(now.time_since_epoch())) {}

    std::vector<std::string> run();

private:
    std::vector<std::string> plan();
    fs::path folderOf(const fs::path& source) const;
    void plan(const Pack& pack);
    std::vector<std::string> make();
    /// The files of a product: made now, or kept since an earlier run.
    std::vector<ZipEntry> filesOf(const Product& product);
    void finish(Output& output);
    void writeIndex();
    std::string removeOldFiles();
    void install();

    void writeIfNew(const fs::path& file, const std::string& data);

    Content _content;
    fs::path _folder;
    /// Since the epoch.
    std::chrono::seconds _now;
    std::vector<Output> _outputs;
    std::mutex _mutex;
    /// All that belongs to the content as it is now, relative to the output.
    std::set<fs::path> _files;
};

std::vector<std::string> Builder::run() {
    if (auto errors = plan(); !errors.empty())
        return errors;
    if (auto errors = make(); !errors.empty())
        return errors;
    writeIndex();
    const std::string list = removeOldFiles();
    install();
    // A build that is killed before this is begun again.
    write(_folder / fileList, list);
    return {};
}

std::vector<std::string> Builder::plan() {
    std::vector<std::string> errors;
    const auto attempt = [&](const auto& step) {
        try {
            step();
        } catch (const std::exception& error) {
            // All that use a broken layout complain about the same line.
            if (std::ranges::find(errors, error.what()) == errors.end())
                errors.emplace_back(error.what());
        }
    };
    for (const auto& source : _content.looseSources())
        attempt([&] {
            for (Product& product : looseProducts(_content, source))
                _outputs.push_back({folderOf(source), {std::move(product)}});
        });
    for (const auto& [name, pack] : _content.packs())
        attempt([&] { plan(*pack); });
    return errors.empty() ? checkReferences(_content) : errors;
}

fs::path Builder::folderOf(const fs::path& source) const {
    return relative(source.parent_path(), _content.folder());
}

/// A pack with images has a file for each tier. Its sounds are large, and the same on all screens, so these have one of
/// their own, which the game takes for a part of the pack.
void Builder::plan(const Pack& pack) {
    const fs::path folder = folderOf(pack.folder());
    if (!pack.isTiered()) {
        _outputs.push_back({folder, pack.products(all.scale), pack.name()});
        return;
    }
    std::vector<Product> sounds;
    for (const Tier& tier : tiers) {
        std::vector<Product> products = pack.products(tier.scale);
        const auto apart = std::ranges::stable_partition(products, std::not_fn(&Product::isSound));
        sounds.assign(apart.begin(), apart.end());
        products.erase(apart.begin(), apart.end());
        _outputs.push_back({folder, std::move(products), pack.name(), tier});
    }
    if (!sounds.empty())
        _outputs.push_back({folder, std::move(sounds), pack.name() + ".sounds"});
}

std::vector<std::string> Builder::make() {
    std::vector<std::pair<const Product*, std::vector<ZipEntry>*>> jobs;
    for (Output& output : _outputs) {
        for (size_t i = 0; i < output.products.size(); ++i)
            jobs.emplace_back(&output.products[i], &output.made[i]);
    }
    auto errors = forEach(jobs.size(), [&](size_t index) { *jobs[index].second = filesOf(*jobs[index].first); });
    return errors.empty() ? forEach(_outputs.size(), [&](size_t index) { finish(_outputs[index]); }) : errors;
}

std::vector<ZipEntry> Builder::filesOf(const Product& product) {
    if (product.recipe.empty())
        return product.make();
    const fs::path kept = fs::path(".kept") / hashOf(MAKERS + product.name + product.recipe);
    if (!exists(_folder / kept))
        write(_folder / kept, joined(product.make()));
    const std::lock_guard lock(_mutex);
    _files.insert(kept);
    return parted(readFile(_folder / kept));
}

void Builder::finish(Output& output) {
    std::vector<ZipEntry> files;
    for (auto& made : output.made)
        std::ranges::move(made, std::back_inserter(files));
    const fs::path name = files.front().name;
    const std::string data = output.pack.empty() ? std::move(files.front().data) : zip(files);
    output.checksum = checksum(data);
    output.length = data.size();
    // What has been downloaded is fetched again when its revision changes. Taken from the contents, it always does so
    // in time.
    const auto revision = fmt::format("-r{}", std::max(output.checksum, 1u));
    if (!output.pack.empty())
        output.file = output.folder / fmt::format("{}-{}{}.pak", output.pack, output.tier.name, revision);
    else if (output.isDownload())
        output.file = output.folder / (name.stem().string() + revision + name.extension().string());
    else
        output.file = output.folder / name;
    writeIfNew(output.file, data);
}

void Builder::writeIfNew(const fs::path& file, const std::string& data) {
    if (!exists(_folder / file) || readFile(_folder / file) != data)
        write(_folder / file, data);
    const std::lock_guard lock(_mutex);
    _files.insert(file);
}

/// Lists what the game can download: the packs by their names and tiers, and the configurations by their names. All of
/// that is there by now, so whoever finds the new list has the new release.
void Builder::writeIndex() {
    std::map<std::string, nlohmann::json> variants;
    auto configurations = nlohmann::json::object();
    for (const Output& output : _outputs) {
        if (!output.isDownload())
            continue;
        const std::string path = relative(output.file, downloads);
        if (output.pack.empty()) {
            configurations[fs::path(output.products.front().name).stem()] = {{"cdn-url", path}};
            continue;
        }
        variants[output.pack].push_back({{"assetPack",
                                          {{"crc", output.checksum},
                                           {"length", output.length},
                                           {"src", path},
                                           {"tier", output.tier.name},
                                           {"lang", ""},
                                           {"version", std::to_string(output.checksum)}}}});
    }
    auto groups = nlohmann::json::array();
    for (const auto& [name, packs] : variants)
        groups.push_back({{"Package", {{"name", name}, {"assetPacks", packs}}}});
    writeIfNew(fs::path(downloads) / "release.json",
               nlohmann::json{{"DlcIndex", groups}, {"configuration-index", configurations}}.dump(1));
}

/// Games that run go on with the release that they have begun with, so what they can download stays for a month.
/// Answers the list of all that is left.
std::string Builder::removeOldFiles() {
    constexpr auto patience = std::chrono::days(31);
    const fs::path list = _folder / fileList;
    std::string text;
    for (const std::string& line : exists(list) ? split(readFile(list), '\n') : std::vector<std::string>()) {
        // A former file has the time behind it when it was replaced.
        const size_t end = std::min(line.find('\t'), line.size());
        const fs::path file = line.substr(0, end);
        if (file.empty() || _files.contains(file))
            continue;
        const auto replaced = end < line.size() ? std::chrono::seconds(std::stoll(line.substr(end))) : _now;
        if (*file.begin() == downloads && _now < replaced + patience)
            text += fmt::format("{}\t{}\n", file.string(), replaced.count());
        else
            fs::remove(_folder / file);
    }
    for (const fs::path& file : _files)
        text += file.string() + '\n';
    return text;
}

/// A developer's game that runs keeps the application that it has begun with. Each build has a folder of its own for
/// it, of links to the same files, and "installed" leads to the newest.
void Builder::install() {
    constexpr auto patience = std::chrono::days(1);
    if (!exists(_folder / application))
        return;
    const fs::path all = _folder / ".installed", newest = _folder / "installed", next = _folder / "installed.new";
    const auto now = fs::file_time_type::clock::now();
    create_directories(all);
    if (exists(newest))
        last_write_time(newest, now);
    for (const auto& former : fs::directory_iterator(all))
        if (last_write_time(former) < now - patience)
            remove_all(former);

    const fs::path own = std::to_string(std::chrono::system_clock::now().time_since_epoch().count());
    copy(_folder / application, all / own, fs::copy_options::recursive | fs::copy_options::create_hard_links);
    fs::remove(next);
    create_directory_symlink(all.filename() / own, next);
    rename(next, newest);
}

} // namespace

std::vector<std::string> build(const fs::path& sources, const fs::path& output,
                               std::chrono::system_clock::time_point now) {
    try {
        return Builder(sources, output, now).run();
    } catch (const std::exception& error) {
        return {error.what()};
    }
}

} // namespace packer
