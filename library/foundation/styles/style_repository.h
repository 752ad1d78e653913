// A repository keeps the styles and style sheets of a form together: they stand inside it in stored forms and end with
// it.
#pragma once

#include "platform/objects/component.h"

namespace kwv {

class TqvStyleRepository;

// What a repository holds.
class TqvRepositoryItem : public TComponent {
public:
    explicit TqvRepositoryItem(TComponent* owner = nullptr) : TComponent(owner) {}
    ~TqvRepositoryItem() override;

    TqvStyleRepository* Repository() const { return repository_.Get(); }
    void SetRepository(TqvStyleRepository* value);

    TComponent* GetParentComponent() const override;
    void SetParentComponent(TComponent* parent) override;

protected:
    void BeforeDestruction() override;

private:
    WeakLink<TqvStyleRepository> repository_;
};

class TqvStyleRepository : public TComponent {
public:
    explicit TqvStyleRepository(TComponent* owner = nullptr) : TComponent(owner) {}

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // A new style or sheet. The repository owns it, unless a form does that is to be stored with it.
    template <class T>
    T* New(TComponent* owner = nullptr) {
        T* const item = Create<T>(owner ? owner : this);
        item->SetRepository(this);
        return item;
    }
    const std::vector<TqvRepositoryItem*>& Items() const { return items_; }

    // Fonts of a form that was designed at another resolution keep their size on the screen.
    bool Scalable = false;
    int ScaleToScreen(int length) const;

    void GetChildren(const std::function<void(TComponent&)>& report, const TComponent& root) const override;
    void DefineProperties(ExtraEntries& entries) override;

protected:
    void BeforeDestruction() override;

private:
    friend class TqvRepositoryItem;

    std::vector<TqvRepositoryItem*> items_;
    int pixels_per_inch_ = 0;  // where the form was designed; 0: nobody says
};

}  // namespace kwv
