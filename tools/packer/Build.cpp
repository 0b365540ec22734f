#include "packer/Build.h"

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

/// A pack for one tier, or a file outside the packs.
struct Output {
    /// Relative to the output.
    fs::path folder;
    std::vector<Product> products;
    /// None for a file outside the packs.
    const Pack* pack = nullptr;
    Tier tier = all;

    std::vector<ZipEntry> entries{products.size()};
    /// What is known once it is made.
    fs::path file{};
    uint32_t checksum = 0;
    size_t length = 0;

    bool isDownload() const { return *folder.begin() == downloads; }
};

class Builder {
public:
    Builder(const fs::path& sources, fs::path folder) : _content(sources), _folder(std::move(folder)) {}

    std::vector<std::string> run();

private:
    std::vector<std::string> plan();
    std::vector<std::string> make();
    /// The bytes of a product: made now, or kept since an earlier run.
    std::string bytesOf(const Product& product);
    void finish(Output& output);
    void writeIndexes();
    void removeOldFiles();

    void writeIfNew(const fs::path& file, const std::string& data);

    Content _content;
    fs::path _folder;
    std::vector<Output> _outputs;
    /// A new packer may make other things of the same recipe.
    const std::string _packer = hashOf(readFile("/proc/self/exe"));
    std::mutex _mutex;
    /// All that belongs to the content as it is now, relative to the output.
    std::set<fs::path> _files;
};

std::vector<std::string> Builder::run() {
    if (auto errors = plan(); !errors.empty())
        return errors;
    if (auto errors = make(); !errors.empty())
        return errors;
    writeIndexes();
    removeOldFiles();
    return {};
}

std::vector<std::string> Builder::plan() {
    std::vector<std::string> errors;
    const auto folderOf = [&](const fs::path& source) { return relative(source.parent_path(), _content.folder()); };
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
        attempt([&] { _outputs.push_back({folderOf(source), {looseProduct(_content, source)}}); });
    for (const auto& [name, pack] : _content.packs()) {
        attempt([&, &pack = *pack] {
            for (const Tier& tier : pack.isTiered() ? std::span(tiers) : std::span(&all, 1))
                _outputs.push_back({folderOf(pack.folder()), pack.products(tier.scale), &pack, tier});
        });
    }
    return errors;
}

std::vector<std::string> Builder::make() {
    std::vector<std::pair<const Product*, ZipEntry*>> jobs;
    for (Output& output : _outputs) {
        for (size_t i = 0; i < output.products.size(); ++i)
            jobs.emplace_back(&output.products[i], &output.entries[i]);
    }
    auto errors = forEach(jobs.size(), [&](size_t index) {
        const auto [product, entry] = jobs[index];
        *entry = {product->name, bytesOf(*product)};
    });
    return errors.empty() ? forEach(_outputs.size(), [&](size_t index) { finish(_outputs[index]); }) : errors;
}

std::string Builder::bytesOf(const Product& product) {
    if (product.recipe.empty())
        return product.make();
    const fs::path kept = fs::path(".kept") / hashOf(_packer + product.recipe);
    if (!exists(_folder / kept))
        write(_folder / kept, product.make());
    const std::lock_guard lock(_mutex);
    _files.insert(kept);
    return readFile(_folder / kept);
}

void Builder::finish(Output& output) {
    const std::string data = output.pack ? zip(output.entries) : std::move(output.entries.front().data);
    output.checksum = checksum(data);
    output.length = data.size();
    // What has been downloaded is fetched again when its revision changes. Taken from the contents, it always does so
    // in time.
    const auto revision = fmt::format("-r{}", std::max(output.checksum, 1u));
    const fs::path name = output.entries.front().name;
    if (output.pack)
        output.file = output.folder / fmt::format("{}-{}{}.pak", output.pack->name(), output.tier.name, revision);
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

/// Lists what the game can download: the packs by their names and tiers, and the configurations by their names.
void Builder::writeIndexes() {
    std::map<std::string, nlohmann::json> variants;
    auto configurations = nlohmann::json::object();
    for (const Output& output : _outputs) {
        if (!output.isDownload())
            continue;
        const std::string path = relative(output.file, downloads);
        if (!output.pack) {
            configurations[fs::path(output.entries.front().name).stem()] = {{"cdn-url", path}};
            continue;
        }
        variants[output.pack->name()].push_back({{"assetPack",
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
    const fs::path folder = downloads;
    writeIfNew(folder / "dlc_index.json", nlohmann::json{{"DlcIndex", groups}}.dump(1));
    writeIfNew(folder / "config_index.json", nlohmann::json{{"configuration-index", configurations}}.dump(1));
}

void Builder::removeOldFiles() {
    const fs::path list = _folder / ".files";
    if (exists(list)) {
        for (const std::string& file : split(readFile(list), '\n')) {
            if (!file.empty() && !_files.contains(file))
                fs::remove(_folder / file);
        }
    }
    std::string text;
    for (const fs::path& file : _files)
        text += file.string() + '\n';
    write(list, text);
}

} // namespace

std::vector<std::string> build(const fs::path& sources, const fs::path& output) {
    try {
        return Builder(sources, output).run();
    } catch (const std::exception& error) {
        return {error.what()};
    }
}

} // namespace packer
