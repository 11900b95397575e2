#pragma once

#include <memory>
#include <vector>

namespace folioport::itemview {

class UcpDrawDescriptor;
class UcpScLayouts;
class UcpSubControl;

/// The sub-controls of one kind of area.
class UcpScLayout {
public:
    UcpScLayout() = default;
    ~UcpScLayout();
    UcpScLayout(const UcpScLayout&) = delete;
    UcpScLayout& operator=(const UcpScLayout&) = delete;

    /// Each control draws itself at its place in the descriptor's rectangle.
    void Draw(UcpDrawDescriptor* descriptor);

    int Add(std::shared_ptr<UcpSubControl> control);
    void Insert(int index, std::shared_ptr<UcpSubControl> control);
    std::shared_ptr<UcpSubControl> Extract(int index);
    void Delete(int index);
    void Clear();
    void Move(int from, int to);
    UcpSubControl* GetSubControl(int index) const;
    int GetCount() const { return static_cast<int>(controls_.size()); }

    UcpScLayouts* Owner() const { return owner_; }
    void SetOwner(UcpScLayouts* owner) { owner_ = owner; }
    void UpdateSkinData();

private:
    friend class UcpScLayouts;

    std::vector<std::shared_ptr<UcpSubControl>> controls_;
    UcpScLayouts* owner_ = nullptr;
};

}  // namespace folioport::itemview
