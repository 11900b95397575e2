#pragma once

#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <functional>
#include <iostream>
#include <string>
#include <string_view>
#include <vector>

#include <gtest/gtest.h>
#include <unistd.h>

#include "platform/files/files.h"
#include "tests/fuzz/Mutator.h"

namespace folioport {

using FuzzTarget = std::function<void(std::string_view bytes)>;

/// Runs a target on one input after another. Each lies in a file first, which stays when the program dies or the test
/// fails.
class FuzzRunner {
public:
    explicit FuzzRunner(FuzzTarget target) : target_(std::move(target)) {
        std::cout << "An input that fails stays in " << file_.string() << std::endl;
    }
    ~FuzzRunner() {
        if (!testing::Test::HasFailure()) std::filesystem::remove(file_);
    }

    void run(std::string_view input) {
        if (testing::Test::HasFailure()) return;
        saved_.seekp(0).write(input.data(), std::ssize(input)).flush();
        std::filesystem::resize_file(file_, input.size());
        // With no room behind its end, the sanitizer sees a read beyond it.
        const std::vector<char> exact(input.begin(), input.end());
        EXPECT_NO_THROW(target_({exact.data(), exact.size()}));
    }

private:
    FuzzTarget target_;
    std::filesystem::path file_ = MakeSystemTempFileName();
    std::ofstream saved_{file_, std::ios::binary};
};

inline void addFuzzSeeds(std::vector<std::string>& seeds, const std::filesystem::path& folder) {
    constexpr std::size_t largestSeed = 256 << 10;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        if (entry.is_regular_file() && entry.file_size() <= largestSeed) seeds.push_back(readFile(entry));
    }
}

inline void fuzzByHand(std::vector<std::string> seeds, std::chrono::seconds duration, FuzzRunner& runner) {
    constexpr unsigned slowSeconds = 30;  // then the alarm ends the program
    if (const char* folder = std::getenv("FUZZ_SEEDS")) addFuzzSeeds(seeds, folder);
    Mutator mutator(seeds, std::random_device()());
    const auto end = std::chrono::steady_clock::now() + duration;
    std::size_t runs = 0;
    for (; std::chrono::steady_clock::now() < end && !testing::Test::HasFailure(); ++runs) {
        alarm(slowSeconds);
        runner.run(runs < seeds.size() ? seeds[runs] : mutator.next());
    }
    alarm(0);
    std::cout << runs << " inputs from " << seeds.size() << " seeds" << std::endl;
}

/// The body of a fuzz test: gives `target` the seeds, and then `runs` damaged copies, always the same ones. Choose
/// `runs` for about a second under the sanitizers. With FUZZ_SECONDS in the environment it goes on for so long with
/// ever new copies, also of the files below the folder FUZZ_SEEDS.
inline void fuzz(const std::vector<std::string>& seeds, int runs, FuzzTarget target) {
    FuzzRunner runner(std::move(target));
    if (const char* seconds = std::getenv("FUZZ_SECONDS")) {
        return fuzzByHand(seeds, std::chrono::seconds(std::atoi(seconds)), runner);
    }
    for (const std::string& seed : seeds) runner.run(seed);
    Mutator mutator(seeds, std::mt19937::default_seed);
    while (runs-- > 0) runner.run(mutator.next());
}

}  // namespace folioport
