package com.plumbridge.quarrymoor;

/** Stands in for the renderer. */
public class QuarrymoorRenderer {
    // These belong to the thread that has the OpenGL context.
    static native void SetFolders(String content, String home);
    static native void Init(int width, int height);
    /** 1: there is a new picture to show, 0: the last one stays, -1: the game has ended. */
    static native int Render();
    static native void Pause();
    static native void Resume();

    // These may come from any thread.
    /** 0 down, 1 up, 2 moved; else all fingers are lost. */
    static native void Finger(int action, int finger, float x, float y);
    /** 1 back, 2 menu. */
    static native void Key(int type);
    static native void InsertText(String text);
    static native void DeleteBackward();
}
