// The root of every unit: it ends in two steps, so that it can be destroyed in the middle of a frame.
#pragma once

#include <vector>

#include "foundation/shared_ptr.h"

namespace Tarnhold {

class QXObject : public std::enable_shared_from_this<QXObject> {
public:
    enum class LifeState { dead = 0, alive = 1, destroying = 2 };

    QXObject() = default;
    QXObject(const QXObject&) = delete;
    QXObject& operator=(const QXObject&) = delete;
    virtual ~QXObject() = default;

    LifeState get_LifeState() const { return lifeState_; }

    void Destroy();  // the first step; the next update takes the second
    virtual void update(float dt);

    // This object, for a T that it is. Empty while it is being made or freed.
    template <class T>
    stl::shared_ptr<T> self() {
        return std::static_pointer_cast<T>(weak_from_this().lock());
    }

protected:
    virtual void OnDestroy() = 0;
    virtual void OnFinalDestroy() = 0;

private:
    LifeState lifeState_ = LifeState::alive;
};

// An object that owns others, updates them and takes them along when it ends.
class QXNode : public QXObject {
public:
    using Children = std::vector<stl::shared_ptr<QXNode>>;

    ~QXNode() override;

    bool AddChild(const stl::shared_ptr<QXNode>& child);  // false for none, or one that has a parent
    void DeleteChild(QXNode* child);
    void ClearAllChild();                                       // takes both steps for each of them at once
    const Children& get_Children() const { return children_; }  // the newest first

    // It may take the second step: an override goes on only while the node is not dead.
    void update(float dt) override;

protected:
    void OnDestroy() override;
    void OnFinalDestroy() override;
    virtual void OnAddChild(const stl::shared_ptr<QXNode>&) {}
    virtual void OnDelChild(QXNode*) {}

private:
    QXNode* parent_ = nullptr;
    Children children_;
};

}  // namespace Tarnhold
