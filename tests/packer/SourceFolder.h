#pragma once

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

/// A test with sources of its own, in a folder that goes with it.
class SourceFolder : public testing::Test {
protected:
    SourceFolder() {
        const auto* test = testing::UnitTest::GetInstance()->current_test_info();
        folder = std::filesystem::temp_directory_path() /
                 (std::string("packer-") + test->name() + "-" + std::to_string(getpid()));
        create_directories(folder);
    }
    ~SourceFolder() override { remove_all(folder); }

    std::filesystem::path write(const std::string& name, const std::string& text) const {
        const auto file = folder / name;
        create_directories(file.parent_path());
        std::ofstream(file) << text;
        return file;
    }

    std::filesystem::path folder;
};

/// What the step complains about, without the folder of the test; empty when it doesn't.
template <class Step>
std::string complaintOf(const std::filesystem::path& folder, Step step) {
    try {
        step();
    } catch (const std::exception& error) {
        const std::string text = error.what();
        const std::string prefix = folder.string() + "/";
        return text.starts_with(prefix) ? text.substr(prefix.size()) : text;
    }
    return {};
}
