#include "game/foundation/CWaitMachine.h"

DESCRIBE(CWaitMachine, ("private"), m_fnOnFinished, m_fnOnFailed, m_StateList, m_Failures, m_bActiveAll)

Ref<CWaitMachine> CWaitMachine::CreateInstance(bool active_all) {
    const Ref<SceneObject> home = SceneObject::create("CWaitMachine");
    home->keepAcrossScenes();
    const Ref<CWaitMachine> machine = home->add<CWaitMachine>();
    machine->m_bActiveAll = active_all;
    return machine;
}

void CWaitMachine::AddFunction(Function fn) {
    if (fn) m_StateList.add({std::move(fn)});
}

void CWaitMachine::Active(bool active_all) {
    m_bActiveAll = active_all;
    if (m_StateList.empty()) return OnEnd();
    const int starting = active_all ? m_StateList.size() : 1;
    for (int index = 0; index < starting; ++index) ActiveState(index);
}

void CWaitMachine::ActiveState(int index) {
    if (!m_StateList.hasIndex(index)) return;
    const Completion done({this, [this, index] { OnReported(index, std::nullopt); }},
                          {this, [this, index](const std::string& reason) { OnReported(index, reason); }});
    if (!guarded("A function of CWaitMachine", [&] { m_StateList[index].m_fnFunction(done); }))
        done.Fail(concat("Function ", index + 1, " raised a fault."));
}

// A second report counts for nothing, nor does one that comes after the machine is gone.
void CWaitMachine::OnReported(int index, const std::optional<std::string>& failure) {
    if (!m_StateList.hasIndex(index) || std::exchange(m_StateList[index].m_bReady, true)) return;
    if (failure) m_Failures.add(*failure);
    if (!m_bActiveAll && m_StateList.hasIndex(index + 1)) ActiveState(index + 1);
    else CheckReady();
}

void CWaitMachine::CheckReady() {
    if (!m_StateList.findIf([](const State& state) { return !state.m_bReady; })) OnEnd();
}

void CWaitMachine::OnEnd() {
    object().destroy();
    if (!m_Failures.empty() && m_fnOnFailed) return m_fnOnFailed(m_Failures);
    for (const std::string& reason : m_Failures) logError("CWaitMachine: ", reason);
    m_fnOnFinished.callIfSet();
}
