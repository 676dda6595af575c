#include "game/net/CWebServiceResult.h"

std::string WebService::CWebServiceResult::ToString() const {
    List<std::string> options;
    for (const Option option : m_userData) options.add(option == Option::Portal ? "Portal" : "None");
    return formatText("JSON={0},Error={1}\nUserData=[{2}]", m_jsonValue.ToString(), m_error, join(options, ", "));
}
