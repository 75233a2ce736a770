// The checksum by which the server knows whether the client's copy of a file is current.
#pragma once

// Start with 0. This is not the common CRC-32: the server computes exactly this one.
unsigned CRC32_Generate(unsigned crc, const unsigned char* data, unsigned length);
