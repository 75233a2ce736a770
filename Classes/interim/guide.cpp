// Nothing shows the guide yet: no step is ever due.
#include "Classes/UI/Dialog/Function/LeadLayer.h"

using engine::Node;

namespace Tarnhold {

// clang-format off
CLeadInfoLayer* CLeadInfoLayer::Ref(Node*, bool) { return nullptr; }
void CLeadInfoLayer::Close(Node*) {}
void CLeadInfoLayer::Hide(Node*) {}
void CLeadInfoLayer::SaveLeadInfo(unsigned) {}
bool CLeadInfoLayer::ShowLead(unsigned, Node*, Node*) { return false; }
bool CLeadInfoLayer::ShowNewFuncLead(OpenMainBtnClassify, unsigned, Node*, Node*) { return false; }
int CLeadInfoLayer::CheckShow(unsigned, Node*) { return -1; }
bool CLeadInfoLayer::CheckMissionState(unsigned, unsigned) { return false; }
bool CLeadInfoLayer::OpenDialog(int, Node*, bool) { return false; }
void CLeadInfoLayer::CloseDialog(bool) {}
// clang-format on

}  // namespace Tarnhold
