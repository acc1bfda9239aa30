#pragma once

#include <memory>
#include <stdexcept>

/// Keeps the objects of which a run of the game has exactly one. They are made on first use and destroyed
/// together, the latest first, so that the client can end and start again within one process.
class Singles {
public:
    template <class T>
    static T& get()
    {
        static T* object = nullptr;
        static int run = 0;
        if (run == run_) return *object;
        if (isMaking<T>) throw std::logic_error("a single object asked for itself while it was made");
        isMaking<T> = true;
        try {
            auto fresh = std::shared_ptr<T>(new T);
            isMaking<T> = false;
            object = fresh.get();
            run = run_;
            keep(std::move(fresh), run);
        } catch (...) {
            isMaking<T> = false;
            throw;
        }
        return *object;
    }

    /// Destroys them all. The next get() begins a new run.
    static void endAll();

private:
    template <class T>
    static inline bool isMaking = false;
    static void keep(std::shared_ptr<void> object, int& run);
    static inline int run_ = 1;
};

/// Base of a class with one instance, which Singles keeps:
///
///     class RaffleControl : public Controller, public Single<RaffleControl> { ... };
///     RaffleControl::getInstance().requestDraw();
template <class T>
class Single {
public:
    static T& getInstance() { return Singles::get<T>(); }
};
