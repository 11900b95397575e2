#include "platform/object/create.h"

#include <fstream>
#include <map>
#include <mutex>
#include <string>

#include <dlfcn.h>

namespace folioport {

namespace {

using CreateFunction = IUnknown* (*)(std::string_view);

struct LoadedLibrary {
    CreateFunction create = nullptr;
    std::string error;  // why there is no such function
};

// Never closed: objects and their code live until the program ends.
LoadedLibrary loadLibrary(const std::string& file) {
    void* const handle = dlopen(file.c_str(), RTLD_NOW | RTLD_LOCAL);
    if (void* const function = handle ? dlsym(handle, "folioportCreateObject") : nullptr)
        return {reinterpret_cast<CreateFunction>(function)};
    const char* const error = dlerror();
    return {nullptr, error ? error : file};
}

/// Knows the folders of component libraries and loads each library once, when the first of its classes is asked for.
class Libraries {
    using Classes = std::map<std::string, std::string, std::less<>>;  // with the paths of their libraries

public:
    static Libraries& instance() {
        // Never destroyed: threads may make objects until the very end of the program.
        static Libraries& libraries = *new Libraries;
        return libraries;
    }

    void addFolder(const std::filesystem::path& folder) {
        std::lock_guard lock(mutex_);
        Classes classes = readLists(folder);
        classes.merge(classes_);
        classes_ = std::move(classes);
    }

    bool knows(std::string_view className) {
        std::lock_guard lock(mutex_);
        return classes_.contains(className);
    }

    /// Null when no list names the class.
    const LoadedLibrary* find(std::string_view className) {
        std::lock_guard lock(mutex_);
        const auto library = classes_.find(className);
        if (library == classes_.end()) return nullptr;
        const auto [known, isNew] = loaded_.try_emplace(library->second);
        if (isNew) known->second = loadLibrary(library->second);
        return &known->second;
    }

private:
    Libraries() {
        Dl_info here{};
        if (dladdr(reinterpret_cast<void*>(&createObject), &here) == 0) return;
        std::error_code error;
        const auto library = std::filesystem::canonical(here.dli_fname, error);
        if (!error) classes_ = readLists(library.parent_path().parent_path() / "components");
    }

    static Classes readLists(const std::filesystem::path& folder) {
        constexpr std::string_view extension = ".classes";
        Classes classes;
        std::error_code error;
        for (const auto& entry : std::filesystem::directory_iterator(std::filesystem::absolute(folder, error), error)) {
            const std::string& name = entry.path().native();
            if (!name.ends_with(extension)) continue;
            const std::string library = name.substr(0, name.size() - extension.size()) + ".so";
            std::ifstream list(name);
            for (std::string className; std::getline(list, className);) classes.emplace(className, library);
        }
        return classes;
    }

    std::mutex mutex_;
    Classes classes_;
    std::map<std::string, LoadedLibrary> loaded_;  // by their paths
};

}  // namespace

Ref<IUnknown> createObject(std::string_view className) {
    const LoadedLibrary* library = Libraries::instance().find(className);
    return library && library->create ? Ref<IUnknown>(library->create(className)) : nullptr;
}

bool isInstalled(std::string_view className) { return Libraries::instance().knows(className); }

std::string whyNotCreated(std::string_view className, std::string whenMissing) {
    const LoadedLibrary* library = Libraries::instance().find(className);
    if (!library || library->create) return whenMissing;
    return "the component " + std::string(className) + " can't be loaded: " + library->error;
}

void addComponentFolder(const std::filesystem::path& folder) { Libraries::instance().addFolder(folder); }

}  // namespace folioport
