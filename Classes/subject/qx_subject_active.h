// Activeness: the points of the day's tasks, whose total opens four boxes.
#pragma once

#include <vector>

#include "Classes/subject/qx_subject.h"

namespace Tarnhold {

class QXActiteSubject : public NamedSubject<QXActiteSubject> {
public:
    static constexpr char kName[] = "Active";

    struct st_activetable {
        uint32_t kind = 0, points = 0;
        bool completed = false;

        void fields(XmlFields& x);
    };

    int get_Version() const override { return 0; }
    int SerializeXml(XmlNode& node, int load, int flags) override;

    const std::vector<st_activetable>& get_Tasks() const { return tasks_; }  // the completed come last
    unsigned GetCurActiveNum() const;
    bool IsComplete(unsigned box) const;  // it is taken
    void GetGoods(unsigned box);

    void Clear();
    bool SynActiveTypeNum(unsigned kind, unsigned points);
    void AddActiveNum(unsigned kind, unsigned);  // here, without the server
    static unsigned Transformation(unsigned kind);

    uint8_t boxesTaken = 0;  // a bit each

private:
    st_activetable* findTask(unsigned kind);
    void sortTasks();

    std::vector<st_activetable> tasks_;
};

}  // namespace Tarnhold
