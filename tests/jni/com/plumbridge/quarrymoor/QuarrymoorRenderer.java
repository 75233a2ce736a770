package com.plumbridge.quarrymoor;

/** Stands in for the renderer. */
public class QuarrymoorRenderer {
    // These belong to the thread that has the OpenGL context.
    static native void SetFolders(String content, String home, String packageFile, String storage);
    static native void Init(int width, int height);
    /** 1: there is a new picture to show, 0: the last one stays, -1: the game has ended. */
    static native int Render();
    static native void Pause();
    static native void Resume();

    // These may come from any thread.
    /** Battery: 2 charging, 5 full, else it is in use. Network: 0 none, 1 Wi-Fi, 2 mobile. */
    static native void SetDeviceState(int battery, int network);
    /** 0 down, 1 up, 2 moved; else all fingers are lost. */
    static native void Finger(int action, int finger, float x, float y);
    /** 1 back, 2 menu. */
    static native void Key(int type);
    static native void InsertText(String text);
    static native void DeleteBackward();
}
