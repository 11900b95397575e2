#pragma once

#include <array>
#include <deque>
#include <map>
#include <span>
#include <string>
#include <vector>

#include "graphics/fonts/installed/InstalledFace.h"

namespace folioport::graphics {

/// The best face of each style under one name.
class InstalledFamily {
public:
    explicit InstalledFamily(std::string_view name) : name_(name) {}

    void offer(const InstalledFace& face);

    const std::string& name() const { return name_; }
    /// Rather one that lacks a part of the style, which can be simulated, than one that has more.
    const InstalledFace& faceFor(FaceStyle style) const;

private:
    std::string name_;
    std::array<const InstalledFace*, 4> faces_{};
};

/// The fonts of this machine. Fontconfig is asked once in a process; after that the list never changes.
class InstalledFonts {
public:
    static const InstalledFonts& all();

    /// By familyKey(); null when it isn't installed.
    const InstalledFamily* find(std::string_view key) const;
    /// All families: the stand-ins of the kind, the usual fallbacks, then the rest by name.
    std::span<const InstalledFamily* const> inOrderFor(FontKind kind) const { return orders_[static_cast<int>(kind)]; }

private:
    InstalledFonts();
    void add(const _FcPattern* pattern);
    std::vector<const InstalledFamily*> makeOrder(FontKind kind) const;

    std::deque<InstalledFace> faces_;
    std::map<std::string, InstalledFamily, std::less<>> families_;
    std::array<std::vector<const InstalledFamily*>, 3> orders_;
};

}  // namespace folioport::graphics
