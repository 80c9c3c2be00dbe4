/*
 * Makes the support components known to the engine under text names, and with the desk also those
 * of its methods that can be called by name.
 */
#include "support/register_components.h"

#include "engine/scene/component_types.h"
#include "support/help_desk.h"
#include "support/object_disabler.h"

namespace support {

void RegisterComponents(engine::ComponentTypes& types) {
  types.Add<RequestForm>("support.RequestForm");
  // ShowAnswer is the one entry here that takes an argument: the term of the question.
  types.Add<HelpDesk>("support.HelpDesk", {{"ShowAnswer", &HelpDesk::ShowAnswer},
                                           {"ShowQuestions", &HelpDesk::ShowQuestions},
                                           {"Write", &HelpDesk::Write},
                                           {"Send", &HelpDesk::Send},
                                           {"GoBack", &HelpDesk::GoBack},
                                           {"Close", &HelpDesk::Close}});
  types.Add<VelmorZendeskObjectDisabler>("support.VelmorZendeskObjectDisabler");
}

}  // namespace support
