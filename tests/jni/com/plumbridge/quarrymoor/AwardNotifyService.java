package com.plumbridge.quarrymoor;

import java.nio.ByteBuffer;

/** Stands in for the background service that asks for awards. */
public class AwardNotifyService {
    native ByteBuffer CreateQuery(String first, String second, String profile);
    native boolean UpdateQuery(ByteBuffer query);
    native String FinishedQuery(ByteBuffer query);
    native void DestroyQuery(ByteBuffer query);

    /** Asks as the service does; the number of updates and the result, or "refused". */
    static String ask(String first, String second, String profile) {
        AwardNotifyService service = new AwardNotifyService();
        ByteBuffer query = service.CreateQuery(first, second, profile);
        if (query == null) return "refused";
        int updates = 0;
        while (service.UpdateQuery(query)) ++updates;
        String result = service.FinishedQuery(query);
        service.DestroyQuery(query);
        return updates + " " + result;
    }
}
