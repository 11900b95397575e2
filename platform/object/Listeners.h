#pragma once

#include <algorithm>
#include <condition_variable>
#include <memory>
#include <mutex>
#include <thread>
#include <utility>
#include <vector>

namespace folioport {

/// Keeps a listener subscribed for as long as it lives. Its end waits for a call to the listener that runs on another
/// thread, but never for one on its own thread. It may outlive the object that raises the events.
class Subscription {
public:
    Subscription() = default;
    Subscription(Subscription&&) = default;
    Subscription& operator=(Subscription&& other) noexcept {
        std::swap(entry_, other.entry_);
        other.end();
        return *this;
    }
    ~Subscription() { end(); }

    void end() noexcept {
        if (auto entry = std::exchange(entry_, nullptr)) entry->end();
    }

private:
    template <class Listener>
    friend class Listeners;

    struct Entry {
        std::mutex mutex;
        std::condition_variable idle;
        bool ended = false;
        std::vector<std::thread::id> callers;

        void end() noexcept {
            std::unique_lock lock(mutex);
            ended = true;
            idle.wait(lock, [&] {
                return std::ranges::all_of(callers, [](auto id) { return id == std::this_thread::get_id(); });
            });
        }
        bool enter() {
            std::lock_guard lock(mutex);
            if (!ended) callers.push_back(std::this_thread::get_id());
            return !ended;
        }
        void leave() noexcept {
            std::lock_guard lock(mutex);
            callers.erase(std::ranges::find(callers, std::this_thread::get_id()));
            idle.notify_all();
        }
    };

    explicit Subscription(std::shared_ptr<Entry> entry) : entry_(std::move(entry)) {}

    std::shared_ptr<Entry> entry_;
};

/// The listeners of one kind of event. They are called in the order of their subscription, on the calling thread, with
/// no lock held: a listener may subscribe others or end its own subscription.
template <class Listener>
class Listeners {
public:
    [[nodiscard]] Subscription add(Listener& listener) {
        auto entry = std::make_shared<Subscription::Entry>();
        std::lock_guard lock(mutex_);
        // Only when the list is full, so that many listeners cost no more than a few.
        if (entries_.size() == entries_.capacity()) {
            std::erase_if(entries_, [](const auto& known) {
                std::lock_guard entryLock(known.first->mutex);
                return known.first->ended;
            });
            entries_.reserve(2 * entries_.size() + 4);
        }
        entries_.emplace_back(entry, &listener);
        return Subscription(std::move(entry));
    }

    template <class Call>
    void notify(Call&& call) const {
        std::vector<std::pair<std::shared_ptr<Subscription::Entry>, Listener*>> entries;
        {
            std::lock_guard lock(mutex_);
            entries = entries_;
        }
        for (auto& [entry, listener] : entries) {
            if (!entry->enter()) continue;
            struct Leave {
                Subscription::Entry& entry;
                ~Leave() { entry.leave(); }
            } leave{*entry};
            call(*listener);
        }
    }

private:
    mutable std::mutex mutex_;
    std::vector<std::pair<std::shared_ptr<Subscription::Entry>, Listener*>> entries_;
};

}  // namespace folioport
